#pragma once

#include <QString>
#include <functional>
#include <vector>

// A saved order search: criteria that a user has chosen among the columns of a catalogue, and the orders that they
// found last. Required criteria narrow the result; those of one group are alternatives.

// A column that can be asked for.
struct TOrderSearchColumn {
    QString Key, Category, Label; // the label as the agency calls it
    QString DataType;             // "STRING", "IOCODE", "DATETIME" ...
    QString CodeTable;            // of an IOCODE
    bool IsBetweenDriven = false;
};
std::vector<TOrderSearchColumn> OrderSearchColumns();

// Fills a temporary table with the orders that meet all criteria. Told the share that is done, the caller answers
// whether to go on; false when it did not.
bool FindOrders(const QString &searchKey, const std::function<bool(int percent)> &goOn);
// Makes what FindOrders has found the result of the search.
void KeepFoundOrders(const QString &searchKey, const std::function<void(int percent)> &progress);
