#pragma once

#include "foundation/values/Currency.h"

class QLabel;
class TJexNumEdit;

// Shows the totals of debits and credits, and by how much they differ: in bold red unless they agree.
void ShowDebitCreditTotals(Currency debits, Currency credits, TJexNumEdit &debitTotal, TJexNumEdit &creditTotal,
                           QLabel &difference);

// The same from the columns "Debit Amount" and "Credit Amount" of a grid.
template <class Grid>
void CalcDebitCreditTotals(const Grid &grid, TJexNumEdit &debitTotal, TJexNumEdit &creditTotal, QLabel &difference)
{
    ShowDebitCreditTotals(grid.ColumnSum("Debit Amount"), grid.ColumnSum("Credit Amount"), debitTotal, creditTotal,
                          difference);
}
