#pragma once

#include "foundation/values/Currency.h"

#include <QString>
#include <vector>

class QKeyEvent;
class TJexGridSQL;
class TJexNumEdit;
class TJexDatabase;

// What a payment gives to each open document. The amounts outlive every refresh and sort of the grid that shows them,
// whose columns are "Document ID", "OriginalBalance", "Applied" and "Balance".
class TAppliedAmountList
{
public:
    // What is stored of a pending payment, or what a batch applies of the cash of a posted document.
    void ReadFromARPendingTables(const QString &document, TJexDatabase &database, int unappliedBatch = 0);
    void AddOrUpdate(const QString &document, Currency amount);
    void Apply(TJexGridSQL &grid, Currency amount, int row = 0); // to a row, the current one by default
    void Clear() { FAmounts.clear(); }
    int ReadAppliedAmounts(TJexGridSQL &grid) const; // into the grid; how many documents aren't there any more
    // Whether the current row takes the amount; else it is told and set to what can stand.
    static bool ValidAmountToApply(const TJexGridSQL &grid, TJexNumEdit &amount);

private:
    struct TAppliedAmount {
        QString DocumentID;
        Currency Amount;
    };
    std::vector<TAppliedAmount> FAmounts;
};

// To the next document (1) or the one before (-1); the last and the first are neighbours.
void StepThroughDocuments(TJexGridSQL &grid, int by);
void StepByArrows(TJexGridSQL &grid, QKeyEvent &key); // while an amount is typed
