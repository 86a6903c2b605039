#pragma once

#include <QString>

class TDateRange;
class TJexxEdit;

// What a sub-ledger has not handed over yet: the procedure lists it for a tax group, "(ALL)" for all.
struct UnprocessedTransactions {
    QString Procedure, Heading, TaxGroup, TaxGroupName;
};

// "Unprocessed Transactions". The user may take the range of an import from a row.
void ShowUnprocessedTransactions(const UnprocessedTransactions &what, TDateRange &range);
// Names an import after what it takes and its days, until the user enters a better name.
void DescribeImport(TJexxEdit &description, TDateRange &range, const QString &what);
