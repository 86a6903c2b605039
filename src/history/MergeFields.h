#pragma once

#include "foundation/Context.h"

#include <QString>

// Templates of letters and messages hold fields such as $$$EmployeeFirstName$$$. They are filled from a record and all
// that belongs to it: the division of an order, the customer of a division, the user who is logged on ...

inline constexpr char MergeError[] = "Error - reference source not found"; // stands where a value is missing

// True when a value was missing. The employee takes the place of the record's own. A name that is no field stays.
bool FillMergeFields(QString &text, TJexContext context, const QString &key, const QString &employeeId = {});
