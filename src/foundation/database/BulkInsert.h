#pragma once

#include "foundation/values/Currency.h"

#include <QStringList>
#include <variant>
#include <vector>

class TJexDatabase;

// Writes many rows into a table quickly. They travel as parameters, as many rows at a time as a statement takes: the
// server reads one text and keeps its plan.
//
//     TBulkInsert hours(*db1, "PR_WORK_HOURS", {"EmployeeKey", "Units", "Amount"});
//     for (...)
//         hours.Add({employee, units, amount});
//     hours.Finish();
class TBulkInsert
{
public:
    using Value = std::variant<std::monostate, QString, qint64, Currency>; // the first: NULL

    TBulkInsert(TJexDatabase &database, const QString &table, const QStringList &columns);
    void Add(std::initializer_list<Value> row);
    void Finish(); // sends what is left

private:
    void Send();
    TJexDatabase &FDatabase;
    const QString FInsert;
    const std::size_t FColumns, FMostValues;
    std::vector<Value> FValues;
    std::vector<std::size_t> FKinds; // of each column's values: a NULL travels as one of them
};
