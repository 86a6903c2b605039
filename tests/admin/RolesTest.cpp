// Pay and books are closed by the server itself to who has no permission for them, whatever program he uses.
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

class RolesTest : public AgencyTest
{
protected:
    static bool May(const char *statement)
    {
        try {
            db1->ExecuteCommand(QString("BEGIN TRANSACTION %1 IF @@TRANCOUNT > 0 ROLLBACK").arg(statement));
            return true;
        } catch (const Exception &error) {
            EXPECT_TRUE(error.Message().contains("permission")) << statement << qPrintable(error.Message());
            return false;
        }
    }
};

TEST_F(RolesTest, NobodyReachesPayOrBooksWithoutThePermission)
{
    const auto administrator = Connect();
    const auto give = [&](const char *permission, bool given) { // as "Manage Users" does
        administrator->ExecuteCommand(
            QString("UPDATE CFG_UserProfile SET %1 = %2 WHERE User_ID = 'OWEN'").arg(permission).arg(given));
        administrator->ExecuteCommand("EXECUTE SECURITY_RECONCILE");
    };
    LogIn("OWEN");
    const QuietErrors quiet(*db1);
    for (const char *pay : {"SELECT TOP 1 GROSS FROM PRHist", "UPDATE PRHistPaid SET AccountNumber = '1'",
                            "UPDATE dbo.EmployeePRMaster SET DD_AccountNumber = '1'",
                            "EXEC PR_OPEN_PERIOD '1/1/2027', 'W'", "EXEC RP_PR001 NULL, NULL, NULL"}) {
        EXPECT_FALSE(May(pay)) << pay;
    }
    for (const char *books : {"SELECT TOP 1 AmountBalance FROM AR_DOCUMENT", "DELETE GL_CHECKBOOK_REGISTER",
                              "DELETE VENDORACH", "EXEC AR_INVOICE_VOID NULL"})
        EXPECT_FALSE(May(books)) << books;
    // What the front office needs of it stays open; whole social security numbers are another permission.
    EXPECT_EQ(Stored("SELECT SSN FROM EmployeePayrollFacts WHERE Employee_ID = '00000001'").left(7), "***-**-");
    EXPECT_TRUE(May("SELECT TOP 1 StateCode FROM EmployeeTaxStates"));

    // He may begin the payroll settings of somebody new, and meets nobody else's.
    const char *settings = "SELECT COUNT(*) FROM EmployeePRMaster WHERE FedFilingStatus > ''";
    EXPECT_EQ(Stored(settings), "0");
    EXPECT_THROW(db1->ExecuteCommand("INSERT EmployeeDirectDepositSupplemental (Employee_ID, BankRTN, AccountNumber) "
                                     "VALUES ('00000187', '123456780', '1')"),
                 Exception);

    // At once, in both directions. Checks come out of checkbooks: who pays may see these.
    give("IsPayrollView", true);
    EXPECT_TRUE(May("SELECT TOP 1 GROSS FROM PRHist"));
    EXPECT_TRUE(May("SELECT TOP 1 NextCheck FROM GL_CHECKBOOK"));
    EXPECT_NE(Stored(settings), "0");
    give("IsPayrollView", false);
    EXPECT_FALSE(May("SELECT TOP 1 GROSS FROM PRHist"));
    give("IsBillingView", true);
    EXPECT_FALSE(May("SELECT TOP 1 GROSS FROM PRHist"));
    EXPECT_TRUE(May("SELECT TOP 1 AmountBalance FROM AR_DOCUMENT"));
}

TEST_F(RolesTest, AnUpdateClosesThemForAnAgencyThatWasOpen)
{
    const auto administrator = Connect();
    administrator->ExecuteCommand("EXEC sp_droprolemember 'KORVEL_NOPAY', 'OWEN' "
                                  "REVOKE SELECT, UPDATE ON PRHist FROM KORVEL_NOPAY "
                                  "DELETE CFG_AppliedScript WHERE ScriptName LIKE '%PR_OPEN_PERIOD.sql'");
    ASSERT_EQ(RunDatabaseTool(FFolder.path(), {}), 0);
    LogIn("OWEN");
    const QuietErrors quiet(*db1);
    EXPECT_FALSE(May("SELECT TOP 1 GROSS FROM PRHist"));
    EXPECT_FALSE(May("EXEC PR_OPEN_PERIOD '1/1/2027', 'W'"));
}
