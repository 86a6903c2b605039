// Files from and for banks, byte by byte as their layouts say.
#include "ledger/banks/BankFiles.h"
#include "foundation/database/SqlText.h"
#include "ledger/banks/banks.h"
#include "platform/Exception.h"
#include "support/AgencyTest.h"

namespace
{
TEST(BankFiles, AStatementGivesItsTransactions)
{
    const QByteArray file = "01,122099999,123456789,040621,0200,1,65,,2/\r\n"
                            "02,031001234,122099999,1,270105,2359,,2/\r\n"
                            "03,0123456789,,010,+4350000,,/\r\n"
                            "88,040,2830000,,/\r\n"
                            "16,174,99,Z,,,not ours/\r\n"
                            "88,nor this/\r\n"
                            "16,275,5,S,1,2,3,BR1,CR1/\r\n"
                            "88,TRANSFER FROM DDA ACCT 0001234567/\r\n"
                            "16,481,12345,Z,BR2,CR2,LOAN, PAYMENT/\r\n"
                            "16,575,12,D,2,0,5,1,7,BR3,,OUT/\r\n"
                            "49,+4350000,4/\r\n"
                            "98,+4350000,1,6/\r\n"
                            "99,+4350000,1,8/\r\n";
    const TBankReport report = ReadBankReport(file, {"171", "481", "275", "575", "699"});
    EXPECT_EQ(report.Lines, 13);
    EXPECT_EQ(report.Trailer, "99,+4350000,1,8/");
    QStringList found;
    for (const TBankTransaction &line : report.Transactions)
        found << QStringList{QString::number(line.Line),
                             line.Type,
                             line.Amount.ToString(),
                             line.BankReference,
                             line.CustomerReference,
                             line.Description,
                             line.Account,
                             line.AsOf.toString("MM/dd/yy")}
                     .join('|');
    EXPECT_EQ(found, (QStringList{"7|275|0.05|BR1|CR1|TRANSFER FROM DDA ACCT 0001234567|0123456789|01/05/27",
                                  "9|481|123.45|BR2|CR2|LOAN, PAYMENT|0123456789|01/05/27",
                                  "10|575|0.12|BR3||OUT|0123456789|01/05/27"}));
    EXPECT_THROW(ReadBankReport("02,031001234/", {}), Exception);
    EXPECT_THROW(ReadBankReport(file.first(file.indexOf("16,575")), {"481"}), Exception) << "cut off";
    for (const char *damaged : {",1234S,", ",99999999999999999999,"})
        EXPECT_THROW(ReadBankReport(QByteArray(file).replace(",12345,", damaged), {"481"}), Exception) << "0.00";
    const QByteArray days = QByteArray(file).replace("Z,BR2,CR2,", "D,99999999/\r\n88,"); // fills no memory
    EXPECT_EQ(ReadBankReport(days, {"481"}).Transactions.size(), 1);
}

TEST(BankFiles, BanksBreakTheirLinesAsTheyLike)
{
    const QByteArray cut = "16,275,300,Z,BR3,CR3,TRANSFER TO DDA ACCT 01112";
    const QByteArray file =
        "\xEF\xBB\xBF\n01,122099999,123456789,040621,0200,1,80,,2/\n"
        "02,031001234,122099999,1,20270105,2359,,2/\n03,0123456789,,010,+4350000,,/\n"
        "16,275,100,Z,BR1,CR1,ONE/ 16,275,200,Z,BR2,CR2,TWO 1/16,2027/16,275,250,Z,BR2,CR2,MORE/49,0,4/03,7,,/\n" +
        QByteArray(80 - cut.size(), ' ').prepend(cut.first(11)) + cut.mid(11) +
        "\n88,22, DONE/\n16,275,400,S,1/\n88,2,3,BR4,CR4,FOUR/\n"
        "02,031001234,122099999,4,270106,2359,,2/\n16,275,900,Z,,,ONLY A TEST/\n99,0,1,9/\n";
    QStringList found;
    for (const TBankTransaction &line : ReadBankReport(file, {"275"}).Transactions)
        found << QStringList{line.Amount.ToString(), line.BankReference, line.CustomerReference, line.Description}.join(
            u'|');
    EXPECT_EQ(found, (QStringList{"1.00|BR1|CR1|ONE", "2.00|BR2|CR2|TWO 1/16,2027", "2.50|BR2|CR2|MORE",
                                  "3.00|BR3|CR3|TRANSFER TO DDA ACCT 0111222, DONE", "4.00|BR4|CR4|FOUR"}));
    EXPECT_THROW(ReadBankReport(QByteArray(file).replace("20270105", ""), {"275"}), Exception) << "of no day";
}

TEST(BankFiles, PaidChecksStandAtFixedPlaces)
{
    const auto check = ReadPaidChecks("  1234567    0000012345000000012550010225\r\n  12\r\n", "S");
    ASSERT_EQ(check.size(), 2u);
    EXPECT_EQ(check[0].Account + ' ' + check[0].Number + ' ' + check[0].Amount.ToString() + ' ' + check[0].IssueDate,
              "1234567 0000012345 125.50 01/02/25");
    EXPECT_EQ(check[1].Number, "") << "shorter than the layout";
    EXPECT_EQ(ReadPaidChecks("  12345670000012345  0000012550010225", "D")[0].Amount.ToString(), "125.50");
}

class BankFile : AtNewYear, public AgencyTest
{
protected:
    static QString Value(const QString &select) { return db1->ExecuteCommand(select).trimmed(); }
    // A paycheck on its way to an account; the answer is its key.
    static QString Pay(int batch, const char *employee, const char *name, const char *amount, const char *trial,
                       const char *account, const char *bank, const char *type)
    {
        const QString check =
            Value(Sql("INSERT PRHist (BatchKey, EmployeeKey, EMNAMEFIRSTLAST, CheckbookKey, CheckDate, IssueDate, "
                      "CheckNumber, CashAmount) VALUES (?, ?, ?, 'PAYROLL', '1/6/2027', '1/6/2027', '1', 0) "
                      "SELECT CONVERT(int, SCOPE_IDENTITY())",
                      batch, employee, name));
        db1->ExecuteCommand(Sql("INSERT PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, DDPRENOTEAMOUNT, "
                                "AccountNumber, BankRTN, BankAccountType) VALUES (?, 'D', ?, ?, ?, ?, ?)",
                                check.toInt(), amount, trial, account, bank, type));
        return check;
    }
};

// Deposits, the trial of a new account, and a payment that was sent and is void now.
TEST_F(BankFile, DirectDepositsAsTheClearingHouseReadsThem)
{
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK "
                        "SET IncludeVoids = 1, IncludeVoidsAfterDate = '1/1/2027', IncludeRowsOfNines = 1, "
                        "ACH_EntryDescription = 'DIR DEP' "
                        "WHERE CheckbookKey = 'PAYROLL'");
    const QString sent = Pay(9000, "00000001", "Ann Lee", "99", "0", "0001234", "123456780", "C");
    const QString assign = "EXEC JexEXP_CreateAndAssignACHBatchKey '%1', 'PAYROLL', 0, '1/8/2027'";
    EXPECT_GT(Value(assign.arg("9000")).toInt(), 0);
    EXPECT_EQ(Value(assign.arg("9000")), "0") << "sent twice";
    db1->ExecuteCommand("UPDATE PRHist SET VOIDDATETIME = '1/7/2027' WHERE PRHistoryKey = " + sent);
    Pay(9001, "00000001", "Ann Lee", "125.50", "0", "0001234", "123456780", "C");
    Pay(9001, "00000002", "Ben Okafor", "0", "40", "99 8877", "987654320", "S");
    const QString key = Value(assign.arg("9000, 9001"));
    db1->ExecuteCommand("UPDATE ACH_FILE SET CreateDate = '1/5/2027 08:30'"); // the second of the day
    const QStringList expected{
        "101 070000111 0700001112701050830B094101FIRST PRAIRIE BANK     LARKFIELD STAFFING             ",
        "5220LARKFIELD                           1000000001PPDPAYROLL   270108270108   1070000110000001",
        "6221234567800001234          000001255000000001       ANN LEE                 0070000110000001",
        "633987654320998877           000000000000000002       BEN OKAFOR              0070000110000002",
        "822000000201111111100000000000000000000125501000000001                         070000110000001",
        "5225LARKFIELD                           1000000001PPDREVERSAL  270108270108   1070000110000002",
        "6271234567800001234          000000990000000001       ANN LEE                 0070000110000001",
        "822500000100123456780000000099000000000000001000000001                         070000110000002",
        "9000002000001000000030123456788000000009900000000012550                                       ",
        "9999999999999999999999999999999999999999999999999999999999999999999999999999999999999999999999",
    };
    EXPECT_EQ(db1->GetNColumnsToListACH("EXEC JexEXP_CreateACHFile " + key + ", 0").join('\n').toStdString(),
              expected.join('\n').toStdString());
    EXPECT_EQ(db1->GetNColumnsToListACH("EXEC JexEXP_CreateACHFile " + key + ", 1"), expected) << "built again";

    // After five banking days no file can take a payment back: it is named, once.
    const QString late = "SELECT Name FROM dbo.PaymentsToReverse(2, 'PAYROLL') WHERE InTime = 0";
    db1->ExecuteCommand("UPDATE PRHist SET VOIDDATETIME = '1/7/2027' WHERE BatchKey = 9001 UPDATE ACH_FILE "
                        "SET FundsDate = '12/24/2026'");
    EXPECT_EQ(Value(late), "Ann Lee");
    Pay(9002, "00000002", "Zo\u00eb \u0141uk", "10", "0", "998877", "987654320", "S");
    const QString next = Value(assign.arg("9002"));
    EXPECT_FALSE(db1->GetNColumnsToList("EXEC JexEXP_CreateACHFile " + next + ", 0").join('\n').contains("REVERSAL"));
    EXPECT_EQ(Value(late), "");
}

// His bank has changed since: what went to the old one comes back from there.
TEST_F(BankFile, AVendorsPaymentIsTakenBackFromWhereItWent)
{
    db1->ExecuteCommand(
        "UPDATE GL_CHECKBOOK SET IncludeVoids = 1 WHERE CheckbookKey = 'OPERATING' UPDATE VendorAffiliated "
        "SET ACH_Activated = 1, ACH_Prenote = 0, ACH_BankRTN = '123456780', ACH_AccountNumber = 'OLD' "
        "WHERE Vendor_ID = '00000001' INSERT AP_DOCUMENT (document_id, Vendor_ID, document_type, document_date, Amount, "
        "pay_checkbook) VALUES (9001, '00000001', 'PYC', '1/1/2027', -300.50, 'OPERATING') "
        "INSERT VENDORACH (DOCUMENT_ID, Batch_id) VALUES (9001, 9001)");
    const auto made = [](const char *batch) {
        return db1->GetNColumnsToList(Sql("EXEC JexEXP_AP_GenerateACHFile ?, 'OPERATING', 0, '1/4/2027'", batch));
    };
    EXPECT_EQ(made("9001").filter("622123456780OLD").size(), 1);
    db1->ExecuteCommand("UPDATE VendorAffiliated SET ACH_BankRTN = '987654320', ACH_AccountNumber = 'NEW' "
                        "WHERE Vendor_ID = '00000001' UPDATE AP_DOCUMENT SET VoidDate = '1/5/2027' "
                        "WHERE document_id = 9001");
    EXPECT_EQ(made("0").filter("627123456780OLD").size(), 1);
}

TEST_F(BankFile, ANewAccountOfAVendorIsTriedOutOnce)
{
    db1->ExecuteCommand("UPDATE VendorAffiliated SET ACH_Activated = 0 UPDATE VendorAffiliated "
                        "SET ACH_Activated = 1, ACH_Prenote = 1, ACH_BankRTN = '123456780', "
                        "ACH_AccountNumber = '555' WHERE Vendor_ID = '00000001'");
    const QString generate = "EXEC JexEXP_AP_GenerateACHFile '0', 'PAYROLL', 0, '1/8/2027'";
    EXPECT_EQ(db1->GetNColumnsToList(generate).filter("623123456780555").size(), 1);
    EXPECT_EQ(db1->GetNColumnsToList(generate), QStringList());
}

TEST_F(BankFile, TheBankKnowsWhichChecksWereWritten)
{
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = '0333-444' WHERE CheckbookKey = 'OPERATING' "
                        "DELETE GL_CHECKBOOK_REGISTER WHERE CheckbookKey = 'OPERATING' "
                        "INSERT GL_CHECKBOOK_REGISTER (CheckbookKey, Type, BatchKey, CheckNumber, checkdate, PAYEE, "
                        "Amount) "
                        "VALUES ('OPERATING', 'AP', 77, '000000000002001', '1/6/2027', 'Rose City Supply', -250.5), "
                        "('OPERATING', 'AP', 77, '000000000002002', '1/6/2027', 'Ace', -10), "
                        "('OPERATING', 'AP', 77, '000000VISA 4411', '1/6/2027', 'By card', -75), "
                        "('OPERATING', 'M', 77, '2011', '1/6/2027', 'Rent', -900), "
                        "('OPERATING', 'M', 77, 'FEE', '1/6/2027', 'The bank', -15) "
                        "UPDATE GL_CHECKBOOK_REGISTER SET IsVoid = 1 WHERE PAYEE = 'Ace'");
    const auto section = [](const char *name) {
        return db1->GetOneColumn(Sql("EXEC GL_POSITIVE_PAY '77', 'OPERATING', ?", name), 2, true);
    };
    EXPECT_EQ(section("HEADER"), QStringList("H00000000000333444" + QDate::currentDate().toString("yyyyMMdd")));
    EXPECT_EQ(
        section("DATA"),
        (QStringList{"D00000000000333444000000200100000002505020270106IROSE CITY SUPPLY                        ",
                     "D00000000000333444000000200200000000100020270106VACE                                     ",
                     "D00000000000333444000000201100000009000020270106IRENT                                    "}));
    EXPECT_EQ(section("FOOTER"), QStringList("T000000000003334440000000003000000116050"));
    EXPECT_EQ(Value("EXEC GRID_POSITIVE_PAY '1', 'OPERATING', 0"), "") << "reported already";
    db1->ExecuteCommand(
        "UPDATE GL_CHECKBOOK_REGISTER SET branch_id = 'SPR' WHERE PAYEE = 'Rent' "
        "INSERT GL_CHECKBOOK_REGISTER_DETAIL (checkbook_register_id, Type, branch_id, Category, Amount) "
        "SELECT RegisterKey, 'M', 'SPR', 5, Amount FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Rent'");
    const int rent = Value("SELECT RegisterKey FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Rent'").toInt();
    for (const auto &[field, corrected] : {std::pair("pdneAmount", "950"), {"pdcbPayee", "Adams Street Properties"}}) {
        WhenModal([=](TForm &entry) {
            Type(&entry, field, corrected);
            Press(Qt::Key_F9);
        });
        EditRegisterEntry(rent, "OPERATING");
        EXPECT_EQ(TakeMessages(), "");
        EXPECT_EQ(Value("EXEC GRID_POSITIVE_PAY '1', 'OPERATING', 0"), "0") << "the bank would return the check";
        section("FOOTER");
    }
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK_REGISTER SET IsVoid = 1, VoidDate = CONVERT(date, GETDATE()) "
                        "WHERE PAYEE LIKE 'Rose%'");
    EXPECT_EQ(Value("EXEC GRID_POSITIVE_PAY '1', 'OPERATING', 0"), "0") << "void since the report";
    EXPECT_EQ(section("DATA").size(), 1) << "the bank knows the others";
}
} // namespace
