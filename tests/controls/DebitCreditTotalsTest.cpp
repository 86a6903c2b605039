#include "controls/grids/DebitCreditTotals.h"
#include "controls/fields/JexNumEdit.h"
#include "support/ScreenTest.h"

#include <QLabel>
#include <map>

class DebitCreditTotalsTest : public ScreenTest
{
};

TEST_F(DebitCreditTotalsTest, StandOutWhenTheyDiffer)
{
    struct {
        std::map<QString, Currency> sums;
        Currency ColumnSum(const QString &column) const { return sums.at(column); }
    } grid;
    TJexNumEdit debit, credit;
    QLabel difference;
    grid.sums = {{"Debit Amount", 1000}, {"Credit Amount", Currency::FromCents(225050)}};
    CalcDebitCreditTotals(grid, debit, credit, difference);
    EXPECT_EQ(credit.GetValue(), Decimal::FromText("2250.5"));
    EXPECT_FALSE(credit.GetDataValueChanged());
    EXPECT_EQ(difference.text(), "$1,250.50");
    EXPECT_TRUE(difference.font().bold());

    grid.sums["Debit Amount"] = grid.sums["Credit Amount"];
    CalcDebitCreditTotals(grid, debit, credit, difference);
    EXPECT_EQ(difference.text(), "$0.00");
    EXPECT_FALSE(difference.font().bold());
}
