// Tax figures by date: from the files into the tables of the payroll, beside what the agency has entered.
#include "payroll/PayrollTest.h"

#include <QFile>
#include <QProcess>

namespace
{
using TaxFigures = PayrollTest;

// The rate of a state's notice is the agency's own for good; what it has corrected in the law ends with that law.
TEST_F(TaxFigures, FollowTheCheckDateBesideTheAgencysOwn)
{
    db1->ExecuteCommand("EXECUTE PR_TAX_FIGURES '12/31/2026'"); // the sample agency has those of the day it is made
    db1->ExecuteCommand("UPDATE PR_TAX_STATE SET MSUIRate = 2.1 WHERE StateCode = 'IL' " // the notice of the state
                        "UPDATE PR_DEDUCTION_FILING SET SDAmount = 1 WHERE DeductionKey = 'CA' AND FilingStatus = 'S' "
                        "UPDATE PR_DEDUCTION_TABLE SET BaseAmount = 77 "
                        "WHERE DeductionKey = 'FIT2020' AND FilingStatus = '2020M' AND BracketAmount = 0");
    const QString figures =
        "SELECT (SELECT EmployeeOASDILimit FROM PR_TAX_GROUP), "
        "(SELECT RTRIM(MSUIRate) + ' ' + RTRIM(MSUILimit) FROM PR_TAX_STATE WHERE StateCode = 'IL'), "
        "(SELECT SUM(SDAmount) FROM PR_DEDUCTION_FILING WHERE DeductionKey = 'CA' AND FilingStatus IN ('S', 'M')), "
        "(SELECT MAX(BracketAmount) FROM PR_DEDUCTION_TABLE "
        "WHERE DeductionKey = 'FIT2020' AND FilingStatus = '2020S'), "
        "(SELECT MAX(BracketAmount) FROM PR_DEDUCTION_TABLE "
        "WHERE DeductionKey = 'FIT2020' AND FilingStatus = '2020M'), "
        "(SELECT MIN(BaseAmount) FROM PR_DEDUCTION_TABLE "
        "WHERE DeductionKey = 'FIT2020' AND FilingStatus = '2020M' AND BracketAmount = 0)";
    const QStringList of2026{"184500.0000", "2.10000 14250.00", "5707.0000", "328350.0000", "400450.0000", "77.0000"};
    const QStringList of2027{"192300.0000", "2.10000 14592.00", "11800.0000", "338987.5000", "413425.0000", "0.0000"};
    for (int again = 0; again < 2; ++again) { // a late check of December follows the first ones of January
        db1->ExecuteCommand("EXECUTE PR_TAX_FIGURES '1/8/2027'");
        EXPECT_EQ(db1->GetArrayString(figures), of2027);
        db1->ExecuteCommand("EXECUTE PR_TAX_FIGURES '12/31/2026'");
        EXPECT_EQ(db1->GetArrayString(figures), of2026);
    }
}

TEST_F(TaxFigures, OfALaterFileAreTakenOver)
{
    const QString scripts = FFolder.filePath("scripts");
    QProcess::execute("cp", {"-r", QStringLiteral(KORVEL_SOURCE_DIR "/database"), scripts});
    QFile file(scripts + "/taxes/Federal.txt");
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    QByteArray text = file.readAll();
    file.close();
    const QByteArray last = "MOASDIRate=620000; MOASDILimit=19230000";
    ASSERT_TRUE(text.contains(last));
    text.replace(last, "EOASDILimit=20100000\t2028-01-01\t9999-12-31\tTEST\ttest\n" + last);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(text);
    file.close();

    std::string said;
    ASSERT_EQ(RunDatabaseTool(FFolder.path(), {"--scripts", scripts}, &said), 0) << said;
    EXPECT_NE(said.find("1 scripts applied"), std::string::npos) << said;
    db1->ExecuteCommand("EXECUTE PR_TAX_FIGURES '1/7/2028'");
    EXPECT_EQ(Value("SELECT EmployeeOASDILimit FROM PR_TAX_GROUP"), "201000.0000");
}
} // namespace
