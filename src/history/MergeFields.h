#pragma once

#include "foundation/Context.h"

#include <QSet>
#include <QStringList>
#include <map>
#include <vector>

// Templates of letters and messages hold fields such as $$$EmployeeFirstName$$$. They are filled from a record and all
// that belongs to it: the division of an order, the customer of a division, the user who is logged on ...

inline constexpr char MergeError[] = "Error - reference source not found"; // stands where a value is missing

// True when a value was missing. The employee takes the place of the record's own. A name that is no field stays.
bool FillMergeFields(QString &text, TJexContext context, const QString &key, const QString &employeeId = {});

QSet<QString> MergeFieldsIn(const QString &text); // their names as they are written there

// Whether a text speaks of a record that this kind hasn't: a vendor has no employee.
bool NamesOthers(const QString &text, TJexContext context, const QString &key);

// The same for what is about to be sent: fields without a value stay, and are named. In messages a social security
// number has its last four digits alone, and there are no passwords.
struct TMergedText {
    QString Text;
    QStringList Missing, Unknown;                // fields without a value, and names that are no field
    void ReplaceMissing(const QString &by = {}); // in the text; they are still named
};
TMergedText MergeMessage(const QString &text, TJexContext context, const QString &key, const QString &employeeId = {},
                         const std::map<QString, QString> &own = {}); // fields of the caller's; names in lower case

// All fields that have a value, for a document on paper; the names are in lower case. The record of ctLink
// is a vendor. With emptyToo the others are there as well: they vanish from the document instead of being missing.
std::map<QString, QString> MergeValues(TJexContext context, const QString &key, bool emptyToo = false);

// What users call the fields: "Employee Master First Name".
struct TMergeField {
    QString Name, Caption;
    bool IsOffered; // to those who write templates
};
std::vector<TMergeField> MergeFields();
