// From approved timecards to paychecks, and back.
#include "payroll/PayrollTest.h"

#include <thread>

namespace
{
class PayrollRun : public PayrollTest
{
protected:
    // One more line on Danielle's timecard.
    static void AddPay(const char *amount)
    {
        db1->ExecuteCommand(
            Sql("INSERT INTO AIM_TimecardDetail (TimecardKey, PayBillCode, PayUnits, PayRate, PayExtended) "
                "SELECT TimecardKey, 'HOUR', 1, ?, ? FROM AIM_Timecard "
                "WHERE BatchKey = 7 AND EmployeeKey = '00000187'",
                amount, amount));
    }
    // What a person was paid, with the taxes, the deductions and the arrears that are left.
    static QStringList Result(const char *employee, int batch)
    {
        return db1->GetArrayString(
            Sql("SELECT CheckAmount, TAXFEDERAL + TAXSTATE, DEDUCTIONS, "
                "(SELECT ISNULL(SUM(Balance), 0) FROM PR_DEDUCTION_EMPLOYEE_ARREARS A "
                "WHERE A.EmployeeKey = H.EmployeeKey) FROM PRHist H WHERE EmployeeKey = ? AND BatchKey = ?",
                employee, batch));
    }
};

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

// Danielle's deduction is taken from every check, Calvin's is released for the week.
TEST_F(PayrollRun, AWeekOfTwoPeopleToTheCent)
{
    db1->ExecuteCommand("UPDATE PR_DEDUCTION_EMPLOYEE SET Frequency = 'A' WHERE EmployeeKey = '00000187'");
    OpenWeek();
    Take();
    const int batch = Calculate();
    ExpectMoneyHolds(*db1);

    const QString danielle = CheckOf("00000187", batch), calvin = CheckOf("00000175", batch);
    EXPECT_EQ(
        LinesOf(danielle),
        "FIT E 65.32, HEALTH E 50.00, IL E 39.20, MEDICARE E 13.12, OASDI E 56.09, FUTA M 5.43, MEDICARE M 13.12, OASDI M 56.09, SUI M 30.30, WC M 10.26");
    EXPECT_EQ(
        LinesOf(calvin),
        "FIT E 44.68, GARN E 120.00, IL E 30.69, MEDICARE E 10.62, OASDI E 45.42, FUTA M 4.40, MEDICARE M 10.62, OASDI M 45.42, SUI M 24.54, WC M 8.06");
    EXPECT_EQ(Value("SELECT CheckAmount FROM PRHist WHERE PRHistoryKey = " + danielle), "730.8700");
    EXPECT_EQ(Value("SELECT ADE FROM PRHist WHERE PRHistoryKey = " + danielle), "780.8700");
    EXPECT_EQ(Value("SELECT CheckAmount FROM PRHist WHERE PRHistoryKey = " + calvin), "481.1900");
    EXPECT_EQ(Value("SELECT ADE FROM PRHist WHERE PRHistoryKey = " + calvin), "601.1900");
}

// Calvin's creditor wants 120 a week. 30 hours at the minimum wage must be left to him.
TEST_F(PayrollRun, AGarnishmentLeavesAMinimumAndTheRestIsOwed)
{
    OpenWeek();
    db1->ExecuteCommand(
        "UPDATE VendorAffiliated SET ACH_ChildSupportOnly = 0 DELETE PR_TAX_FIGURE_CREDITORS WHERE State <> 'US' "
        "UPDATE D SET PayUnits = 13, PayExtended = 13 * PayRate "
        "FROM AIM_TimecardDetail D JOIN AIM_Timecard T ON T.TimecardKey = D.TimecardKey "
        "WHERE BatchKey = 7 AND EmployeeKey = '00000175'");
    Take();
    const int batch = Calculate();
    const QStringList result = Result("00000175", batch); // 264.55 less taxes of 20.23 and 0.37 and 7.52
    EXPECT_EQ(result[0], "217.5000");
    EXPECT_EQ(Value(Sql("SELECT L.Amount + Balance FROM PRHistDed L "
                        "JOIN PR_DEDUCTION_EMPLOYEE_ARREARS A ON A.PRHistoryKey = L.PRHistoryKey "
                        "WHERE L.DeductionKey = 'GARN' AND L.PRHistoryKey = ?",
                        CheckOf("00000175", batch))),
              "120.0000");
    ExpectMoneyHolds(*db1);

    // The check is taken back: nothing is owed from it.
    db1->ExecuteCommand(Sql("EXECUTE PR_ROLLBACK_UNPRINTED_BATCH ?", batch));
    EXPECT_EQ(Value("SELECT COUNT(*) FROM PR_DEDUCTION_EMPLOYEE_ARREARS"), "0");
    ExpectMoneyHolds(*db1);
}

TEST_F(PayrollRun, AnInactivePlanGivesNoLeaveButWhatIsTakenCounts)
{
    db1->ExecuteCommand("UPDATE CodeVacation SET Inactive = 1 WHERE Code = 'STD' "
                        "UPDATE EmployeePRMaster SET VacationPlan = 'STD' WHERE Employee_ID = '00000187' "
                        "UPDATE D SET PayBillCode = 'VAC' FROM AIM_TimecardDetail D "
                        "JOIN AIM_Timecard T ON T.TimecardKey = D.TimecardKey "
                        "WHERE T.BatchKey = 7 AND T.EmployeeKey = '00000187' AND D.PayBillCode = 'OVER'");
    Take();
    const QString check = CheckOf("00000187", Calculate());
    EXPECT_EQ(db1->GetRows("SELECT SOURCE, EARNEDAMOUNT FROM PRVACSIC "
                           "WHERE PLANTYPE = 'Vacation' AND PRHISTORYKEY = " +
                           check),
              (QList<QStringList>{{"USED", "-2.0000"}}));
}

// The hire date may be left empty. Leave waits from the first paycheck on, and the list of the hired has the first day.
TEST_F(PayrollRun, AnEmptyHireDateGivesNoLeaveAtOnce)
{
    db1->ExecuteCommand("UPDATE CodeVacation SET Program_Days_Trigger = 90 WHERE Code = 'STD' "
                        "UPDATE EmployeePRMaster SET VacationPlan = 'STD', HireDate = NULL, HireDateAdjusted = NULL "
                        "WHERE Employee_ID = '00000187'");
    Take();
    EXPECT_EQ(Value(Sql("SELECT SUM(EARNEDAMOUNT) FROM PRVACSIC WHERE PLANTYPE = 'Vacation' AND PRHISTORYKEY = ?",
                        CheckOf("00000187", Calculate()))),
              "0.0000");
    EXPECT_TRUE(
        db1->GetOneColumn(Sql("EXECUTE RP_EM004 ?, ?, '(ALL)'", InDays(-365), InDays(-1)), 3).contains("00000187"));
}

TEST_F(PayrollRun, PayBelowZeroIsAdvancedAndTakenFromTheNextCheck)
{
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = '' WHERE ConfigKey LIKE '%PRAdvance%Code'");
    AddPay("-1100");
    Take();
    TPayrollRun without(*db1);
    ASSERT_TRUE(without.Lock());
    without.Calculate({QDate(2027, 1, 1), "Test", "EIC", true});
    ASSERT_EQ(without.LeftOut().size(), 1) << "nobody has said how to book an advance";
    EXPECT_TRUE(without.LeftOut().first().startsWith("Danielle Lockhart: The taxes are more than the pay."));
    ExpectMoneyHolds(*db1);

    Take(Number("SELECT MAX(BatchKey) FROM AIM_Batch"));
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'ADVANCE' WHERE ConfigKey LIKE '%PRAdvance%Code'");
    const int batch = Calculate();
    EXPECT_EQ(Result("00000187", batch)[0], "0.0000");
    EXPECT_EQ(Value("SELECT COUNT(*) FROM PR_DEDUCTION_EMPLOYEE_ARREARS P "
                    "JOIN PRHistEarn E ON E.Amount = P.Balance AND E.EARNINGSKEY = 'ADVANCE' "
                    "WHERE P.EmployeeKey = '00000187' AND P.DeductionKey = 'ADVANCE'"),
              "1");
    ExpectMoneyHolds(*db1);
}

// A workstation may die after any step. The next run begins anew, and nobody is paid twice.
TEST_F(PayrollRun, CanBeginAgainAfterEachStep)
{
    const QList<QStringList> before = db1->GetRows("SELECT COUNT(*) FROM PRHist");
    const QString key = "(SELECT MAX(BatchKey) FROM Batch)";
    for (const char *lastStep :
         {"",
          "INSERT INTO PR_WORK_BUILD_TAX_ENGINE (PRTaxGroupKey, EmployeeKey, DeductionKey, Responsible, "
          "DeductionAmount, LINEKEY) VALUES ('LARK', '00000187', 'FIT', 'E', 999, 1)",
          "DECLARE @b int SELECT @b = MAX(BatchKey) FROM Batch EXECUTE PR_BUILD_STEP02 @b, '1/1/2027', 'EIC'",
          "DECLARE @b int SELECT @b = MAX(BatchKey) FROM Batch EXECUTE PR_BUILD_STEP02 @b, '1/1/2027', 'EIC' "
          "BEGIN TRANSACTION EXECUTE PR_BUILD_STEP03 @b, '1/1/2027', 1, 'EIC' ROLLBACK TRANSACTION"}) {
        Take();
        db1->ExecuteCommand("EXECUTE PR_BUILD_STEP01 '1/1/2027', 'Breaks off'");
        if (*lastStep != '\0')
            db1->ExecuteCommand(lastStep);
        EXPECT_EQ(db1->GetRows("SELECT COUNT(*) FROM PRHist"), before);
    }
    Take();
    const int batch = Calculate();
    EXPECT_EQ(Value("SELECT COUNT(*) FROM Batch WHERE Type = 'PAYROLL' AND Status = 'O'"), "1");
    EXPECT_EQ(Number("SELECT COUNT(*) FROM PRHist") - before[0][0].toLongLong(), 69);
    EXPECT_TRUE(Raises([&] { db1->ExecuteCommand(Sql("EXECUTE PR_BUILD_STEP03 ?, '1/1/2027', 1, 'EIC'", batch)); }))
        << "a batch was paid twice";
    ExpectMoneyHolds(*db1);
}

// A clerk saves a timecard at the moment when the run writes its checks: the batch is open again, so it isn't paid.
TEST_F(PayrollRun, TimecardsTakenBackAtTheLastMomentAreNotPaid)
{
    const qint64 before = Number("SELECT COUNT(*) FROM PRHist");
    qputenv("KORVELSQL_LOOSE", "1");
    const auto run = Connect();
    qunsetenv("KORVELSQL_LOOSE");
    const QuietErrors refused(*run);
    run->ExecuteCommand("UPDATE AIM_Batch SET PayrollStatus = '1', ApprovedForPayrollSPID = @@SPID WHERE BatchKey = 7 "
                        "EXECUTE PR_BUILD_STEP01 '1/1/2027', 'Test'");
    const QString key = Value("SELECT MAX(BatchKey) FROM Batch");
    run->ExecuteCommand(Sql("EXECUTE PR_BUILD_STEP02 ?, '1/1/2027', 'EIC'", key.toInt()));
    Transaction transaction(*db1);
    db1->ExecuteCommand("EXECUTE TIMECARD_BATCH_EDITED 7");
    std::thread writing([&] {
        EXPECT_THROW(run->ExecuteCommand(Sql("EXECUTE PR_BUILD_STEP03 ?, '1/1/2027', 1, 'EIC'", key.toInt())),
                     ESQLError);
    });
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    transaction.Commit();
    writing.join();
    EXPECT_EQ(Number("SELECT COUNT(*) FROM PRHist"), before);
}

TEST_F(PayrollRun, ChecksArePrintedAgainVoidedAndIssuedAgain)
{
    Take();
    const int batch = Calculate(QDate::currentDate().addDays(-1));
    Print(batch, 20001);
    ExpectMoneyHolds(*db1);
    EXPECT_EQ(Value("SELECT PayrollStatus FROM AIM_Batch WHERE BatchKey = 7"), "700");
    EXPECT_EQ(Number("SELECT NextCheck FROM GL_CHECKBOOK WHERE CheckbookKey = 'PAYROLL'"),
              Number("EXECUTE JexEXP_CheckNumberUnique 'PAYROLL', 'CHECKS'") + 1)
        << "a number could be used twice";

    // The paper jammed, and somebody's name was wrong.
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET Last_Name = 'Lockhart-Reyes' WHERE Employee_ID = '00000187' "
                            "EXECUTE PR_CHECK_REISSUE 'LARK', ?, NULL, NULL, 1, 0",
                            batch));
    EXPECT_EQ(Value("SELECT EMNAMEFIRSTLAST FROM PRHist WHERE PRHistoryKey = " + CheckOf("00000187", batch)),
              "Danielle Lockhart-Reyes");
    ExpectMoneyHolds(*db1);
    Print(batch, 20101);
    ExpectMoneyHolds(*db1);

    const QString first = CheckOf("00000187", batch);
    db1->ExecuteCommand(Sql("EXECUTE GL_CHECK_VOID ?, ?, 'Lost', 1, 0, NULL, 0, NULL", first, InDays(14)));
    const QStringList second =
        db1->GetArrayString("SELECT TOP 1 PRHistoryKey, BatchKey, CheckDate, IssueDate, CheckNumber FROM PRHist "
                            "WHERE ORIGINALPRHISTORYKEY <> PRHistoryKey ORDER BY PRHistoryKey DESC");
    EXPECT_EQ(second.mid(2), (QStringList{InDays(-1), InDays(14), "(NOT ISSUED)"})) << "the tax year must stay";
    ExpectMoneyHolds(*db1);
    EXPECT_TRUE(Raises([&] { db1->ExecuteCommand(Sql("EXECUTE PR_ROLLBACK_UNPRINTED_BATCH ?", second[1].toInt())); }));
    Print(second[1].toInt(), 20201);
    ExpectMoneyHolds(*db1);

    db1->ExecuteCommand(Sql("EXECUTE GL_CHECK_VOID ?, ?, 'Wrong person', 0, 0, NULL, 0, NULL", second[0], InDays(19)));
    db1->ExecuteCommand(Sql("EXECUTE GL_CHECK_VOID_ADJUST ?, ?", second[0], InDays(20)));
    EXPECT_EQ(Value(Sql("SELECT MAX(post_date) FROM GL_SUBLEDGER WHERE source_key = ?", second[0])), InDays(20));
    ExpectMoneyHolds(*db1);
    db1->ExecuteCommand(Sql("DELETE GL_PERIOD INSERT INTO GL_PERIOD (Corporation, fiscal_year, Period, Start_Date, "
                            "End_Date, pr_closed) VALUES (1, 2027, 1, ?, ?, 1)",
                            InDays(0), InDays(30)));
    EXPECT_TRUE(Raises([&] { db1->ExecuteCommand(Sql("EXECUTE GL_CHECK_VOID_ADJUST ?, ?", second[0], InDays(31))); }))
        << "out of a closed month";
    TakeShown();
}

// Danielle's leave was set by hand, and a single deduction gives back what had been withheld too much.
TEST_F(PayrollRun, WhatWasCorrectedByHandSurvivesAVoid)
{
    const auto leave = [] {
        return Number("SELECT SUM(EARNEDAMOUNT) * 100 FROM PRVACSIC WHERE EMPLOYEEKEY = '00000187'");
    };
    const auto giveDay = [] {
        db1->ExecuteCommand("INSERT INTO PRVACSIC (EMPLOYEEKEY, PRTAXGROUPKEY, BRANCHKEY, PLANTYPE, PLANCODE, SOURCE, "
                            "EARNEDAMOUNT, PRHISTORYKEY) SELECT '00000187', 'LARK', 'PEO', 'Vacation', 'STD', "
                            "'ADJUSTMENT', 8, MAX(PRHISTORYKEY) FROM PRVACSIC WHERE EMPLOYEEKEY = '00000187'");
    };
    const qint64 before = leave();
    db1->ExecuteCommand("UPDATE EmployeePRMaster SET VacationPlan = 'STD' WHERE Employee_ID = '00000187'");
    Take();
    int batch = Calculate();
    giveDay();
    db1->ExecuteCommand(Sql("EXECUTE PR_ROLLBACK_UNPRINTED_BATCH ?", batch));
    EXPECT_EQ(leave(), before + 800);

    OpenWeek();
    db1->ExecuteCommand(
        "INSERT INTO PR_DEDUCTION_EMPLOYEE_PENDING (EmployeeKey, DeductionKey, PRTaxGroupKey, Origin, "
        "Frequency, Weekending, Amount) SELECT '00000187', Code, 'LARK', 'M', 'N', '12/27/2026', Amount "
        "FROM (VALUES ('HEALTH', 30), ('UNIFORM', -45), ('401K', 7.5)) D (Code, Amount)");
    Take();
    batch = Calculate();
    Print(batch, 20001);
    giveDay();
    const QString check = CheckOf("00000187", batch), withheld = LinesOf(check);
    EXPECT_TRUE(withheld.contains("HEALTH E 80.00") && withheld.contains("UNIFORM E -45.00") &&
                withheld.contains("401K E "))
        << withheld.toStdString();
    db1->ExecuteCommand("EXECUTE GL_CHECK_VOID " + check + ", '1/5/2027', 'Wrong hours'");
    EXPECT_EQ(leave(), before + 1600);
    Take(int(Number("EXECUTE PR_PAY_AGAIN " + check)));
    EXPECT_EQ(LinesOf(CheckOf("00000187", Calculate())), withheld);
    ExpectMoneyHolds(*db1);
}

TEST_F(PayrollRun, PaysEachCompanyForItself)
{
    db1->ExecuteCommand(
        "INSERT INTO PR_TAX_GROUP (PRTaxGroupKey, CompanyName1, corporation) VALUES ('OAK', 'Oak Staffing', 1) "
        "EXECUTE PR_TAX_STATE_ADD 'IL' UPDATE PR_TAX_STATE SET MSUIRate = 1 WHERE PRTaxGroupKey = 'OAK' "
        "INSERT INTO WCCODE_RATE (WCCODE, PRTAXGROUPKEY, PercentRate) SELECT WCCODE, 'OAK', 2 FROM WCCODE_RATE "
        "UPDATE CFG_BranchProfile SET PRTaxGroupKey = 'OAK' WHERE Branch_ID = 'PEO'");
    Take();
    const int batch = Calculate();
    EXPECT_EQ(Value(Sql("SELECT COUNT(DISTINCT PRTaxGroupKey) FROM PRHist WHERE BatchKey = ?", batch)), "2");
    EXPECT_EQ(Value(Sql("SELECT Amount FROM PRHistDed WHERE DeductionKey = 'SUI' AND PRHistoryKey = ?",
                        CheckOf("00000175", batch))),
              "7.3300");
    Print(batch, 20001);
    ExpectMoneyHolds(*db1);
}

TEST_F(PayrollRun, AVoidCanTakeTheInvoiceLinesOfTheSameHours)
{
    const QString check = Value("SELECT MIN(PRHistoryKey) FROM PRHist WHERE EmployeeKey = '00000187'"),
                  lines = Sql("SELECT COUNT(*) FROM AR_INVOICE_DETAIL "
                              "WHERE VoidDate IS NULL "
                              "AND TimecardDetailKey IN (SELECT TCDetailKey FROM PRHistEarn WHERE PRHistoryKey = ?)",
                              check);
    ASSERT_GT(Number(lines), 0);
    // The customer has accepted 38 of the 40 hours.
    db1->ExecuteCommand(
        "EXECUTE AR_INVOICE_ADJUST_ITEM 'IVC000000000006', 4, NULL, 38, 30.65, 1164.7, 1164.7, 0, NULL, "
        "0, NULL, NULL, NULL, NULL, 'RUTH'");
    db1->ExecuteCommand(Sql("EXECUTE GL_CHECK_VOID ?, '1/5/2027', 'Wrong hours', 0, 1, NULL, 0, NULL", check));
    EXPECT_EQ(Number(lines), 0);
    EXPECT_EQ(Value("SELECT SUM(BillExtended) FROM AIM_TimecardDetail D JOIN AIM_Timecard T "
                    "ON T.TimecardKey = D.TimecardKey WHERE T.BatchKey = " +
                    Value("EXECUTE PR_PAY_AGAIN " + check)),
              "1256.6600");
    ExpectMoneyHolds(*db1);
}

// Both the pay and the bill of some hours were wrong: whichever is corrected first, the customer is billed once.
TEST_F(PayrollRun, WrongOnTheCheckAndOnTheInvoice)
{
    const QString hours = "FROM PRHistEarn E JOIN AR_INVOICE_DETAIL L ON L.TimecardDetailKey = E.TCDetailKey "
                          "WHERE E.PRHistoryKey = ";
    const auto check = [](const char *employee) {
        return Value(Sql("SELECT MIN(PRHistoryKey) FROM PRHist WHERE EmployeeKey = ?", employee));
    };
    const auto correctPay = [&](const QString &paycheck) {
        db1->ExecuteCommand("EXECUTE GL_CHECK_VOID " + paycheck + ", '1/5/2027', 'Wrong hours'");
        db1->ExecuteCommand("EXECUTE PR_PAY_AGAIN " + paycheck);
    };
    const auto correctBill = [&](const QString &paycheck) {
        const QString line = Value("SELECT MAX(L.SequenceKey) " + hours + paycheck),
                      invoice = Value("SELECT MAX(L.DocumentKey) " + hours + paycheck);
        db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_VOID_ITEM ?, ?, '1/5/2027', NULL, 'RUTH'", invoice, line.toInt()));
        db1->ExecuteCommand(Sql("EXECUTE AR_BILL_AGAIN ?, ?", invoice, line.toInt()));
    };
    const auto waiting = [](const char *employee) {
        return Number(Sql("SELECT COUNT(*) FROM AIM_Batch B JOIN AIM_Timecard T ON T.BatchKey = B.BatchKey "
                          "JOIN AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey "
                          "WHERE B.BatchKey > 7 AND BillingStatus = '0' AND BillExtended > 0 AND EmployeeKey = ? "
                          "AND NOT EXISTS (SELECT * FROM AR_INVOICE_DETAIL L "
                          "WHERE L.TimecardDetailKey = D.TimecardDetailKey AND L.VoidDate IS NULL)",
                          employee));
    };
    const QString one = check("00000187"), other = check("00000175");
    correctPay(one);
    correctBill(one);
    EXPECT_EQ(waiting("00000187"), 1);
    correctBill(other);
    correctPay(other);
    EXPECT_EQ(waiting("00000175"), 1);
    ExpectMoneyHolds(*db1);
}

// Six people got 5,712.00 for that week.
TEST_F(PayrollRun, HoursWhoseInvoiceIsVoidAlreadyCostSomethingOnPayday)
{
    const char *const cost = "SELECT HTDCost FROM AR_BILLING_PROFILE_SUMMARY WHERE BillingProfileKey = '00000019'";
    db1->ExecuteCommand("UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID WHERE BatchKey = 7 "
                        "DECLARE @day datetime = GETDATE(), @invoice char(15) EXEC AR_INVOICE_BUILD @day, 1 "
                        "SELECT @invoice = MAX(DocumentKey) FROM AR_INVOICE WHERE BillingProfileKey = '00000019' "
                        "EXEC AR_INVOICE_VOID @invoice");
    const double before = Value(cost).toDouble();
    Take();
    Print(Calculate(), 20001);
    EXPECT_NEAR(Value(cost).toDouble() - before, 5712, 0.005);
}

TEST_F(PayrollRun, AClosedPeriodTakesNoNewChecksButThoseOnPaper)
{
    Take();
    const int batch = Calculate(QDate(2026, 12, 31));
    db1->ExecuteCommand(
        "DELETE GL_PERIOD INSERT INTO GL_PERIOD (Corporation, fiscal_year, Period, Start_Date, End_Date, pr_closed) "
        "VALUES (1, 2026, 12, '12/1/2026', '12/31/2026', 1)");
    Print(batch, 20001);
    EXPECT_EQ(Value(Sql("SELECT DISTINCT IssueDate FROM PRHist WHERE BatchKey = ?", batch)), "1/1/2027");
    ExpectMoneyHolds(*db1);
    db1->ExecuteCommand("UPDATE AIM_Batch SET PayrollStatus = '0', PayrollBatchKey = NULL WHERE BatchKey = 7");
    Take();
    EXPECT_TRUE(Raises([] { Calculate(QDate(2026, 12, 31)); }));
    EXPECT_TRUE(TakeShown().contains("closed"));
}
} // namespace
