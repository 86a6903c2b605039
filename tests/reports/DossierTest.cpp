#include "screens/shared/Dossier.h"
#include "controls/fields/JexCheckbox.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/SmoothMenu.h"
#include "reports/dossier/Run.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "support/AgencyTest.h"
#include "support/PageFaults.h"

#include <QDir>
#include <QPrinter>
#include <QScopedValueRollback>

namespace
{
class DossierTest : public AgencyTest
{
protected:
    DossierTest() { User.IsPrintDossier = User.IsPayrollView = User.IsBillingEdit = User.IsSSNEdit = true; }

    // What stands on the pages of one dossier; they are left in build/pictures, to be looked at.
    static QString Printed(const char *screen, const QString &key, const QSet<QString> &chosen = {})
    {
        const DossierKind *kind = FindDossier(screen);
        DossierRun run(*db1);
        run.Title = kind->Title;
        run.UserName = "Ann";
        run.Key = key.section(u'*', 0, 0);
        run.SecondKey = key.section(u'*', 1);
        run.Evaluations << key;
        run.Chosen = chosen;
        if (!kind->TitlesItself)
            run.PrintTitle();
        kind->Print(run);
        if (!kind->TitlesItself)
            run.PrintFooter();
        QDir().mkpath(KORVEL_BUILD_DIR "/pictures");
        if (run.Document.Count())
            run.Document.SavePdf(KORVEL_BUILD_DIR "/pictures/" + QString(screen) + ".pdf", screen);
        EXPECT_EQ(PageFaults(run.Document), "") << screen;
        QStringList texts;
        for (int page = 1; page <= run.Document.Count(); ++page)
            texts << run.Document.Texts(page);
        return texts.join('\n');
    }
    static QSet<QString> All(const char *screen)
    {
        QSet<QString> all;
        for (const DossierKind::Choice &choice : FindDossier(screen)->Choices)
            all << choice.Caption;
        return all;
    }
};

TEST_F(DossierTest, EveryKindPrintsItsRecord)
{
    const QString employee = Stored("SELECT MIN(Employee_ID) FROM OrderAssignment"),
                  assignment = Stored("SELECT MIN(Assignment_ID) FROM OrderAssignment"),
                  order = Stored("SELECT MIN(Order_ID) FROM OrderAssignment"),
                  division = Stored("SELECT MIN(Division_ID) FROM OrderAssignment"),
                  customer = Stored("SELECT MIN(Customer_ID) FROM OrderAssignment"),
                  contact = Stored("SELECT MIN(Contact_ID) FROM ContactMaster"),
                  career = Stored("SELECT MIN(Order_ID) FROM OrderCareer"),
                  placed =
                      Stored(Sql("SELECT MIN(Assignment_ID) FROM OrderAssignment WHERE Customer_ID = ?", customer));
    const QString match = Stored("SELECT MIN(QuillonKey) FROM QuillonDetail");
    db1->ExecuteCommand(
        Sql("INSERT INTO QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Condition, DataValue) "
            "SELECT ?, 1, ColumnKey, 'LIKE', '3010' FROM QuillonColumn WHERE Label = 'SKILL'",
            match));
    db1->ExecuteCommand("INSERT INTO USList (ListName) VALUES ('Banks')");
    const struct {
        const char *Screen;
        QString Key;
    } records[] = {{"frmEmployeeMaster", employee},
                   {"frmCustomerMaster", customer},
                   {"frmDivisionMaster", division},
                   {"frmContactMaster", contact},
                   {"frmOrderMaster", order},
                   {"frmOrderCareer", career},
                   {"frmOrderAssignment", assignment},
                   {"frmOrderConfirmation", order},
                   {"frmBillingProfile", Stored("SELECT MIN(BillingProfileKey) FROM CustomerBillingProfile")},
                   {"frmOAProcessID", assignment},
                   {"frmOAProcessException", "X"},
                   {"frmPrepareMeritEvaluation", assignment},
                   {"frmPrepareEmployeeSatisfaction", assignment},
                   {"frmTamsinAssignmentMerit", Stored("SELECT MIN(Merit_ID) FROM Tamsin_AssignmentMerit")},
                   {"frmHistory", Stored("SELECT MIN(History_ID) FROM History")},
                   {"frmQuillon", match},
                   {"frmTobrin", Stored("SELECT MIN(USListKey) FROM USList")}};
    for (const auto &[screen, key] : records) {
        SCOPED_TRACE(screen);
        ASSERT_NE(FindDossier(screen), nullptr);
        const QString text = Printed(screen, key, All(screen));
        EXPECT_GT(text.size(), 300) << text.toStdString();
        if (QString(screen) == "frmCustomerMaster") // its divisions and orders list the assignment too
            EXPECT_EQ(text.count("Assignment ID            : " + placed), 1);
    }

    db1->ExecuteCommand("UPDATE History SET Comment = 'Can''t work on Fridays', AutoPlanningStatus = 'YES' "
                        "WHERE History_ID = (SELECT MIN(History_ID) FROM History)");
    const QString entry = Printed("frmHistory", Stored("SELECT MIN(History_ID) FROM History"));
    EXPECT_TRUE(entry.contains("Can't work on Fridays") && entry.contains("Planning : Yes")) << entry.toStdString();

    db1->ExecuteCommand("INSERT INTO IO_TamsinRating (Code, Description) VALUES ('NA', 'Not applicable')"); // no score
    db1->ExecuteCommand("UPDATE Tamsin_AssignmentMerit SET Score = NULL, Strength = 'Never late'"); // only remarks
    EXPECT_TRUE(Printed("frmTamsinAssignmentMerit", Stored("SELECT MIN(Merit_ID) FROM Tamsin_AssignmentMerit"))
                    .contains("Never late"));

    const QString matched = Printed("frmQuillon", match);
    EXPECT_TRUE(matched.contains("3010 - Assembly"));
    EXPECT_TRUE(
        matched.contains(Stored(Sql("SELECT MAX(RTRIM(Last_Name) + ', ' + RTRIM(First_Name)) FROM QuillonDetail D "
                                    "JOIN EmployeeMaster E ON E.Employee_ID = D.Employee_ID WHERE QuillonKey = ?",
                                    match))));

    // The customer reads who comes; one of three is only being processed.
    const QString booked = Stored("SELECT MIN(Order_ID) FROM OrderMaster WHERE Status = '1' AND quantity_needed = 3 "
                                  "AND Quantity_Active_Count = 0 AND Assignment_Active_SoftBooked_Count = 1");
    const QString confirmation = Printed("frmOrderConfirmation", booked);
    EXPECT_TRUE(confirmation.contains("3 positions are unfilled") && confirmation.contains("No currently assigned"))
        << confirmation.toStdString();

    // What isn't there isn't printed, nor what the user may not see.
    User.IsPayrollView = false;
    const QString some = Printed("frmEmployeeMaster", employee);
    EXPECT_TRUE(some.contains("EDUCATION SUMMARY"));
    EXPECT_FALSE(some.contains("EDUCATION DETAIL") || some.contains("HISTORY LISTING") || some.contains("PAYROLL"));
    EXPECT_TRUE(some.contains(Stored(Sql("SELECT Last_Name FROM EmployeeMaster WHERE Employee_ID = ?", employee))));
    db1->ExecuteCommand(
        Sql("UPDATE History SET IsPayrollRelated = 1, Comment = 'Last pay' WHERE Employee_ID = ?", employee));
    for (const bool may : {true, false}) {
        db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET IsPayrollEdit = ? WHERE User_ID = 'SA'", may));
        EXPECT_EQ(Printed("frmEmployeeMaster", employee, {"Include History"}).contains("Last pay"), may);
    }

    // Texts as long as their fields, with line ends and words that never end.
    for (
        const char *statement :
        {"UPDATE EmployeeMaster SET First_Name = 'Maximiliana-Konstantina', Last_Name = 'Featherstonehaugh-Cholmondeley', "
         "InternetHTTPWeb = 'https://www.example.com/' + REPLICATE('maximiliana', 6), SourceComment = "
         "'Recommended by her'",
         "UPDATE EmployeeApplication SET Comment = REPLICATE('x', 400) + CHAR(13) + CHAR(10) + CHAR(13) + CHAR(10) + "
         "REPLICATE('A good impression. ', 400)",
         "UPDATE CustomerMaster SET Customer_Name = 'The Worshipful Association of Amalgamated Wholesale Grocers'",
         "UPDATE OrderMaster SET Client_Job_Title = REPLICATE('Senior ', 7), Processing_Comment = REPLICATE('Call first. ', 21)",
         "UPDATE History SET Comment = REPLICATE('Arrived on time;no complaints/none at all. ', 90)"})
        db1->ExecuteCommand(statement);
    for (const auto &[screen, key] : records)
        Printed(screen, key, All(screen));
}

// Her branch may open one of the customer's orders: the other one is listed, but nobody reads its details on paper.
TEST_F(DossierTest, RecordsOfClosedBranchesAreNotPrintedInFull)
{
    Configure("Security\\BranchFilter", "BRANCH");
    const QString customer = Stored("SELECT TOP 1 Customer_ID FROM OrderMaster WHERE OrderType = 'T' "
                                    "GROUP BY Customer_ID HAVING COUNT(*) > 1"),
                  own = Stored(
                      Sql("SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'T' AND Customer_ID = ?", customer));
    db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET branch_id = 'PEO' WHERE User_ID = 'OWEN' "
                            "DELETE PHYSICAL_SS_BRANCH_PRIVILEGE WHERE UserKey = 'OWEN' "
                            "UPDATE OrderMaster SET branch_id = CASE Order_ID WHEN ? THEN 'PEO' ELSE 'SPR' END",
                            own));
    const auto count = [&] {
        return Printed("frmCustomerMaster", customer, {"Temp Order Details"}).count("Last Published");
    };
    const QString rated = Stored(Sql("SELECT MIN(Customer_ID) FROM Tamsin_AssignmentMerit WHERE Order_ID <> ?", own));
    const auto showsRatings = [&] {
        return Printed("frmCustomerMaster", rated, {"Tamsin Merit Details"}).contains("TAMSIN MERIT DETAIL");
    };
    EXPECT_GT(count(), 1);
    EXPECT_TRUE(showsRatings());
    LogIn("OWEN");
    EXPECT_EQ(count(), 1);
    EXPECT_FALSE(showsRatings());
}

// Other payroll programs withhold by these sheets: they show the certificate that counts, and whose taxes are new.
TEST_F(DossierTest, TaxesAreThoseThatCount)
{
    const QString assignment = Stored("SELECT MIN(Assignment_ID) FROM OrderAssignment WHERE End_Actual_Date IS NULL"),
                  employee = Stored("OrderAssignment.Employee_ID", assignment);
    db1->ExecuteCommand("UPDATE EmployeePRMaster SET W42020_FederalTaxMethod = 1, W42020_FedFilingStatus = '2020H', "
                        "FedFilingStatus = 'M', FedExemptions = 3, W42020_NumberOfChildren = 4000, "
                        "W42020_NumberOfDependents = 500, W42020_DeductionAmount = 14600");
    const QString record = Printed("frmEmployeePayrollMaster", employee);
    EXPECT_TRUE(record.contains("Filing Status      : Head of household"));
    EXPECT_TRUE(record.contains("W-4 Steps          : 3: 4500, 4b: 14600")) << record.toStdString();
    db1->ExecuteCommand(Sql("INSERT INTO EmployeePRState (EMPLOYEE_ID, StateCode, FilingStatus) VALUES (?, 'AZ', NULL)",
                            employee)); // worked there once
    const QString sheet = Printed("frmOAProcessID", assignment);
    EXPECT_TRUE(sheet.contains("Marital Status      : Head of household")) << sheet.toStdString();
    EXPECT_TRUE(sheet.contains("Federal W-4 Steps   : 3: 4500, 4b: 14600"));
    EXPECT_TRUE(sheet.contains("State Withholding   : Illinois"));
    EXPECT_TRUE(Printed("frmEmployeePayrollMaster", employee).contains("2 State Taxes on file"));

    db1->ExecuteCommand("UPDATE EmployeePRMaster SET ModifyDatetime = '20260101'");
    const QString now = Stored("SELECT CONVERT(varchar(23), GETDATE(), 121)");
    db1->ExecuteCommand(Sql("UPDATE EmployeePRState SET AdditionalAmount = 25 WHERE EMPLOYEE_ID = ?", employee));
    EXPECT_TRUE(db1->GetOneColumn(Sql("EXECUTE EP_VB_GET_OAPROCID ?", now), 1).contains(assignment));
}

// The Print command: what the user chooses is printed, and only what has reached paper counts as printed.
TEST_F(DossierTest, TheUserChooses)
{
    int printed = 0;
    const QScopedValueRollback chooser(ChoosePrinter, std::function([&](QPrinter &printer, bool) {
                                           printer.setOutputFormat(QPrinter::PdfFormat);
                                           printer.setOutputFileName(FFolder.filePath("printed.pdf"));
                                           ++printed;
                                           return true;
                                       }));
    const QString employee =
        Stored("SELECT TOP 1 Employee_ID FROM EmployeeMaster M "
               "WHERE Assignment_Total_Count = 0 "
               "AND EXISTS (SELECT * FROM EmployeeEducation E WHERE E.Employee_ID = M.Employee_ID)");
    WhenModal([](TForm &dialog) {
        SavePicture(&dialog, "print-employee");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        EXPECT_TRUE(Enabled(dialog.Find<TJexCheckbox>("cbEducationDetails")));
        EXPECT_FALSE(Enabled(dialog.Find<TJexCheckbox>("cbAssignmentDetails")));
        EXPECT_TRUE(dialog.Find<TJexCheckbox>("cbIncludeEmployeeInterview")->GetChecked());
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(PrintDossier("frmEmployeeMaster", employee));
    EXPECT_EQ(printed, 1);
    PrintDossier("frmEmployeeMaster", "99999999");
    EXPECT_TRUE(TakeMessages().contains("no longer exists"));

    const QString
        assignment = Stored("SELECT MIN(Assignment_ID) FROM OrderAssignment WHERE Tamsin_Merit_Printed IS NULL"),
        stamped =
            Sql("SELECT COUNT(*) FROM OrderAssignment WHERE Assignment_ID = ? AND Tamsin_Merit_Printed IS NOT NULL",
                assignment);
    WhenModal([](TForm &dialog) {
        dialog.Find<TJexCheckbox>("cbPreview")->SetChecked(true);
        Press(Qt::Key_F9);
    });
    PrintSingleTamsin(tmMerit, assignment);
    EXPECT_EQ(Stored(stamped), "0"); // looked at only
    WhenModal([](TForm &) { Press(Qt::Key_F9); });
    PrintSingleTamsin(tmMerit, assignment);
    EXPECT_EQ(Stored(stamped), "1");
    EXPECT_EQ(printed, 2);
    EXPECT_TRUE(GlobalTamsinList.isEmpty());
}
} // namespace
