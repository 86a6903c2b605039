// From approved timecards to paychecks, and back.
#include "payroll/PayrollTest.h"

namespace
{
using PayrollRun = PayrollTest;

QString LinesOf(const QString &check)
{
    QStringList lines;
    for (const QStringList &line :
         db1->GetRows(Sql("SELECT DeductionKey, Responsible, SUM(Amount) FROM PRHistDed WHERE PRHistoryKey = ? "
                          "GROUP BY DeductionKey, Responsible ORDER BY Responsible, DeductionKey",
                          check)))
        lines << line[0] + u' ' + line[1] + u' ' + line[2].chopped(2);
    return lines.join(u", ");
}

TEST_F(PayrollRun, AWeekOfTwoPeopleToTheCent)
{
    db1->ExecuteCommand("EXECUTE PR_OPEN_PERIOD '12/27/2026', '''W'''");
    Take();
    const int batch = Calculate();
    ExpectMoneyHolds(*db1);

    const QString danielle = CheckOf("00000187", batch), calvin = CheckOf("00000175", batch);
    EXPECT_EQ(LinesOf(danielle), "FIT E 65.32, HEALTH E 50.00, IL E 39.20, MEDICARE E 13.12, OASDI E 56.08, "
                                 "FUTA M 5.43, MEDICARE M 13.12, OASDI M 56.08, SUI M 30.30, WC M 10.26");
    EXPECT_EQ(LinesOf(calvin), "FIT E 44.68, GARN E 120.00, IL E 30.69, MEDICARE E 10.62, OASDI E 45.42, "
                               "FUTA M 4.40, MEDICARE M 10.62, OASDI M 45.42, SUI M 24.54, WC M 8.06");
    EXPECT_EQ(Value("SELECT CheckAmount FROM PRHist WHERE PRHistoryKey = " + danielle), "730.8800");
    EXPECT_EQ(Value("SELECT ADE FROM PRHist WHERE PRHistoryKey = " + danielle), "780.8800");
    EXPECT_EQ(Value("SELECT CheckAmount FROM PRHist WHERE PRHistoryKey = " + calvin), "481.1900");
    EXPECT_EQ(Value("SELECT ADE FROM PRHist WHERE PRHistoryKey = " + calvin), "601.1900");
}
} // namespace
