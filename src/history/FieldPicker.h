#pragma once

#include <QString>

// Lets the user choose a field of letters and messages: "$$$EmployeeFirstName$$$"; empty when none was chosen.
QString ChooseMergeField();
QString MergeFieldCaption(const QString &name); // "Employee First Name"; the name itself when it is no such field
