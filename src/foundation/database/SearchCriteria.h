#pragma once

#include <QString>
#include <vector>

// Searches that users put together: criteria on the columns of a catalogue, written as one condition that the server
// can plan as a whole.

// A column of the catalogue. A combined one joins its parts with "*": "COMBO-IOCODE*FLOAT", "SpecialtyCode*Years".
struct TSearchColumn {
    QString DataType, Column, Table;
    QString Join = {}; // what always holds in that table
};

struct TSearchCriterion {
    int Group = 0;            // 0: required; of the criteria of any other group one must hold
    TSearchColumn Of;         // combined like the column: "=*>=" with "WELD*20"
    QString Condition, Value; // two values are joined with "@"
    QString Ready = {};       // a condition that the caller has written; the rest is not looked at then
};

// The criteria as a condition on the rows of a table with that key: "Status = '1' AND Employee_ID IN (SELECT ...)".
// Empty without criteria. What isn't a known condition raises an Exception.
QString SearchCondition(const std::vector<TSearchCriterion> &criteria, const QString &table, const QString &key);

// One comparison: "Last_Name LIKE '%smith%'". Codes are compared with all that begin with them, a date without a time
// stands for its whole day.
QString SearchComparison(const QString &dataType, const QString &column, const QString &condition,
                         const QString &value);
