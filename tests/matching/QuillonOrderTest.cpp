// The matching window as a recruiter uses it, by keyboard alone.
#include "matching/window/QuillonOrder.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "matching/Matches.h"
#include "matching/career/CareerPlacement.h"
#include "matching/criteria/AdvancedCriterion.h"
#include "matching/criteria/AdvancedOptions.h"
#include "matching/criteria/ChangeColumn.h"
#include "matching/criteria/HealthSearches.h"
#include "matching/export/CandidateExport.h"
#include "matching/matching.h"
#include "matching/prospects/ProspectCriteria.h"
#include "matching/quickview/QuickView.h"
#include "matching/window/Prompts.h"
#include "orders/assignments/AssignmentOffer.h"
#include "platform/forms/PageControl.h"
#include "platform/system/IniFile.h"
#include "screens/bases/BForm.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/GroupMail.h"
#include "screens/shared/RecordNames.h"
#include "support/AgencyTest.h"

#include <QApplication>
#include <QProgressBar>

namespace
{
class MatchWindow : public AgencyTest
{
protected:
    MatchWindow()
    {
        Order = db1->ExecuteCommand("SELECT TOP 1 Order_ID FROM OrderMaster "
                                    "WHERE OrderType = 'T' AND End_Actual_Reason IS NULL "
                                    "AND NOT EXISTS (SELECT * FROM ORDER_SCHEDULE S "
                                    "WHERE S.ORDER_ID = OrderMaster.Order_ID) ORDER BY Order_ID");
        db1->ExecuteCommand("DELETE FROM OrderMasterAssignmentRequirements DELETE FROM EmployeeCredentials "
                            "UPDATE EmployeeMaster "
                            "SET ApprovalPending = NULL, ApprovalPendingType = NULL, alert_message = NULL");
        Free = db1->GetOneColumn(
            "SELECT TOP 4 E.Employee_ID FROM EmployeeMaster E "
            "JOIN EmployeePRMaster P ON P.Employee_ID = E.Employee_ID "
            "JOIN EmployeePRState T ON T.EMPLOYEE_ID = E.Employee_ID AND T.InActive = 0 "
            "WHERE Status = '1' AND Assignment_Active_Count = 0 AND Assignment_Active_SoftBooked_Count = 0 "
            "ORDER BY E.Last_Name, E.First_Name",
            1);
        db1->ExecuteCommand(Sql("DELETE FROM QuillonSearches WHERE OrderKey = ?", Order));
        Match = InitializeQuillon(Order, "Test");
        AddCandidates(Match, Free);
    }
    TfrmQuillonOrder *Opened()
    {
        LoadQuillonOrderForm(Order);
        Serve();
        return g_wq.FindForm<TfrmQuillonOrder>();
    }
    QString Order, Match;
    QStringList Free;
};
} // namespace

TEST_F(MatchWindow, MarksStayWhileTheListIsSortedAndReadAnew)
{
    TfrmQuillonOrder *window = Opened();
    ASSERT_EQ(window->viewGridSQL->GetRowCount(), 4);
    Press(Qt::Key_Insert); // marks and goes on
    Press(Qt::Key_Insert);
    const QString third = window->CurrentEmployee();
    window->viewGridSQL->SetJexSortOrder("3 DESC");
    Press(Qt::Key_F5);
    window->mnuRefreshClick();
    EXPECT_EQ(window->viewGridSQL->ColumnCheckCount("Assign"), 2);
    EXPECT_EQ(window->viewGridSQL->CellText("Assign", 4), "1");
    EXPECT_EQ(window->CurrentEmployee(), third);
    SavePicture(window, "QuillonOrder");
}

TEST_F(MatchWindow, CommandsForAllSelectedTellWhenThereIsNobody)
{
    const TfrmQuillonOrder *window = Opened();
    int tried = 0;
    for (QAction *command : window->popCandidate->findChildren<QAction *>()) {
        if (command->text() != u"All Selected Candidates" || !command->isEnabled())
            continue;
        ++tried;
        command->trigger();
        EXPECT_EQ(TakeMessages(), "No employees are selected");
    }
    EXPECT_GT(tried, 5);
}

TEST_F(MatchWindow, HoursOfOtherBranchesAreToldWhenAPlanIsReset)
{
    User.IsPayrollEdit = true;
    for (const auto &[employee, branch] : {std::pair(Free[0], "SPR"), {Free[0], "PEO"}, {Free[1], "SPR"}})
        db1->ExecuteCommand(Sql("INSERT PRVACSIC (EMPLOYEEKEY, PRTAXGROUPKEY, BRANCHKEY, PLANTYPE, PLANCODE, SOURCE, "
                                "EARNEDAMOUNT) VALUES (?, 'LARK', ?, 'Sick', 'STD', 'ADJUSTMENT', 4.5)",
                                employee, branch));
    TfrmQuillonOrder *window = Opened();
    TickRows(*window->viewGridSQL, "Select", true);
    for (int time = 0; time < 2; ++time) { // the second one finds nothing more
        WhenModal([](TForm &dialog) {
            auto *type = dialog.Find<TJexCombo>("VacSickType"), *code = dialog.Find<TJexCombo>("VacSickCode");
            type->SelectItem("Sick Plan");
            ShowPlanCodes(*type, *code);
            code->SelectCode("STD");
            dialog.Find<TJexCombo>("pdcmbBranch")->SelectCode("SPR");
            dynamic_cast<TBForm &>(dialog).bSaveClick();
        });
        for (QAction *command : window->popCandidate->findChildren<QAction *>())
            if (const auto *menu = qobject_cast<QMenu *>(command->parent());
                menu && menu->title() == u"Reset Elig Hrs" && command->text() == u"All Selected Candidates")
                command->trigger();
        EXPECT_EQ(TakeMessages(), "These still have hours of this plan from other branches:\n\n" +
                                      GetEmployeeFullName(Free[0]) + ", PEO: 4.50");
        EXPECT_EQ(Stored("SELECT COUNT(*) FROM PRVACSIC WHERE SOURCE = 'RESET' AND EARNEDAMOUNT = -4.5"), "2");
    }
}

// Its customer had to be entered first, and the search is closed by then.
TEST_F(MatchWindow, ANewOrdersMatchHasThoseForWhomItWasMade)
{
    db1->ExecuteCommand(Sql("DELETE FROM QuillonSearches WHERE OrderKey = ?", Order));
    OpenScreen(TLoader::DefaultQuillonFromUSMarkedCandidates,
               {.Key = Order, .Context = "7", .More = {"Welders", Free[2] + ',' + Free[1]}});
    const QStringList taken = db1->GetOneColumn(Sql("SELECT D.Employee_ID FROM QuillonDetail D JOIN QuillonSearches S "
                                                    "ON S.QuillonKey = D.QuillonKey WHERE S.OrderKey = ?",
                                                    Order),
                                                1);
    EXPECT_TRUE(taken.size() == 2 && taken.contains(Free[1]) && taken.contains(Free[2]));
}

TEST_F(MatchWindow, TellsOfItsListAtACallingService)
{
    for (const auto &[employee, result] : {std::pair(Free[0], "Yes"), {Free[0], ""}}) // the second list is on its way
        db1->ExecuteCommand(Sql("INSERT INTO EXPORT_LIST (FormatCode, QuillonKey) VALUES ('C05', ?) "
                                "INSERT INTO EXPORT_LIST_MEMBERSHIP (export_id, employee_id, call_result) "
                                "SELECT MAX(export_id), ?, ? FROM EXPORT_LIST",
                                Match, employee, result));
    TfrmQuillonOrder *window = Opened();
    EXPECT_TRUE(Control(window, "pbBroadcast")->isVisible());
    window->SelectCandidate(Free[0]);
    EXPECT_EQ(window->viewGridSQL->CellText("Call"), "Yes");
}

// Three people are marked and placed: each offer starts from the one before.
TEST_F(MatchWindow, ThreePeopleArePlacedWithFewKeys)
{
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET quantity_needed = 9, End_Estimate_Date = ? WHERE Order_ID = ?",
                            QDate::currentDate().addDays(60), Order));
    TfrmQuillonOrder *window = Opened();
    int keys = 0;
    const auto press = [&](int key, Qt::KeyboardModifiers shift = {}) {
        ++keys;
        Press(key, shift);
    };
    for (int i = 0; i < 3; ++i)
        press(Qt::Key_Insert);
    for (int i = 0; i < 3; ++i) {
        WhenModal([&, i](TForm &offer) {
            if (i == 0) {
                press(Qt::Key_A, Qt::AltModifier);
                SavePicture(&offer, "AssignmentOffer");
                EXPECT_EQ(LayoutFaults(&offer), "");
            }
            press(Qt::Key_F9);
        });
        WhenModal([&](TForm &) { press(Qt::Key_Escape); }); // the entry for the history that is proposed
    }
    press(Qt::Key_M, Qt::AltModifier);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM OrderAssignment WHERE Order_ID = ? AND Start_DateTime >= ?", Order,
                         QDate::currentDate())),
              "3")
        << "the order began months ago";
    for (int row = 1; row <= 3; ++row)
        EXPECT_TRUE(db1->DoesTableRowExist("OrderAssignment", Sql("Order_ID = ? AND Employee_ID = ?", Order,
                                                                  window->viewGridSQL->CellText("Employee ID", row))));
    EXPECT_EQ(window->viewGridSQL->CellText("Response", 1), "Accepted");
    EXPECT_EQ(window->viewGridSQL->ColumnCheckCount("Assign"), 0);
    EXPECT_LE(keys, 15);
}

// The list is of this morning: since then a colleague has deleted one of the marked, and warned of another.
TEST_F(MatchWindow, OffersGoToTheMarkedAndTellWhatIsNew)
{
    TfrmQuillonOrder *window = Opened();
    for (int i = 0; i < 3; ++i)
        Press(Qt::Key_Insert);
    const QStringList marked = TickedValues(*window->viewGridSQL, "Assign", "Employee ID");
    ASSERT_EQ(marked.size(), 3);
    Connect()->ExecuteCommand(Sql("EXECUTE DELETE_EMPLOYEE ? "
                                  "UPDATE EmployeeMaster SET alert_message = 'Never again' WHERE Employee_ID = ?",
                                  marked[1], marked[2]));
    for (int i = 0; i < 2; ++i)
        WhenModal([](TForm &offer) { offer.SetModalResult(mrCancel); });
    window->MassAssign();
    EXPECT_FALSE(TakeBackModals());
    const QString told = TakeMessages();
    EXPECT_TRUE(told.contains("no longer there") && told.contains("Never again")) << qPrintable(told);

    for (const QString &employee : {marked[2], marked[0]}) { // two are compared side by side
        window->SelectCandidate(employee);
        DoQuickview(employee, Order, Match);
        Serve();
    }
    auto *view = g_wq.NewestForm();
    window->SelectCandidate(marked[2]);
    auto *pages = view->Find<TPageControl>("pcQuickView");
    pages->SetActivePage(view->Find<TTabSheet>("tsOverlay"));
    pages->OnChange();
    EXPECT_EQ(window->CurrentEmployee(), marked[0]);
    EXPECT_FALSE(TextOf(view, "memoNotes").contains("Never again"));
}

TEST_F(MatchWindow, ATextWithoutAConditionDoesNotQualifyEverybody)
{
    TfrmQuillonOrder *window = Opened();
    WhenModal([this](TForm &criteria) {
        for (const char *text : {"\"forklift", "-forklift"}) {
            Type(&criteria, "pdeFind", text);
            Press(Qt::Key_F9);
            EXPECT_TRUE(TakeMessages().contains("nothing to look for"));
            EXPECT_TRUE(criteria.Showing());
        }
        criteria.SetModalResult(mrCancel);
    });
    window->SetCriteria();
}

// An earlier order's match asks for its people again, but by the shifts of the new order.
TEST_F(MatchWindow, AMatchThatIsTakenOverGoesByTheNewOrdersShifts)
{
    const QString scheduled = db1->ExecuteCommand("SELECT MIN(ORDER_ID) FROM ORDER_SCHEDULE"),
                  earlier = InitializeQuillon(scheduled, "Earlier");
    db1->ExecuteCommand(Sql("DELETE QuillonDetail WHERE QuillonKey = ? "
                            "INSERT INTO QuillonDetail (QuillonKey, Employee_ID, PercentMatch) VALUES (?, ?, 100) "
                            "INSERT INTO QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Group_Number, "
                            "Condition, DataValue, IsSpecialCriteria) VALUES (?, 1, 281, 0, '>=', '50', 1) "
                            "INSERT INTO Quillon_CUSTOM_SCHEDULE (ORDER_ID, Start_Date, Start_DateTime, "
                            "duration_minutes) VALUES (?, '20280104', '20280104 08:00', 480)",
                            earlier, earlier, Free[0], earlier, scheduled));
    db1->ExecuteCommand(Sql("EXECUTE JexOM_CopyQuillonToOrder ?, ?", earlier, Order));
    EXPECT_TRUE(db1->DoesTableRowExist("Quillon_CUSTOM_SCHEDULE", Sql("ORDER_ID = ?", Order)));
    EXPECT_EQ(Opened()->viewGridSQL->CellText("Match %"), "0"); // nobody has planned next year
}

// Weeks later an order takes over who fits then, but people whom somebody has chosen stay.
TEST_F(MatchWindow, AMatchThatIsTakenOverFindsItsPeopleAnew)
{
    const QString next =
        Stored(Sql("SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'T' AND Order_ID > ?", Order));
    TfrmQuillonOrder *window = Opened();
    WhenModal([](TForm &) { Press(Qt::Key_F9); });
    window->SetCriteria();
    const QString inactive = window->viewGridSQL->CellText("Employee ID", 1);
    window->Close();
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET Status = '2' WHERE Employee_ID = ?", inactive));
    const auto isTakenOver = [&] {
        LoadQuillonOrderFromDeskTop(Match, next);
        Serve();
        auto *copy = g_wq.FindForm<TfrmQuillonOrder>();
        const bool isThere = copy->SelectCandidate(inactive);
        copy->Close();
        Serve();
        return isThere;
    };
    WhenModal([](TForm &criteria) { // runs by itself
        for (int i = 0; i < 50 && criteria.Showing(); ++i)
            Serve();
    });
    EXPECT_FALSE(isTakenOver());
    RemoveCandidates(Match, {{Free[1], "Not this one"}});
    EXPECT_TRUE(isTakenOver());
}

TEST_F(MatchWindow, WhatSpeaksAgainstSomebodyStandsBesideTheName)
{
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET ApprovalPending = 1 WHERE Employee_ID = ?", Free[1]));
    TfrmQuillonOrder *window = Opened();
    window->SelectCandidate(Free[1]);
    EXPECT_TRUE(window->viewGridSQL->CellText("Why Not").contains("Not approved"));
    const auto reasons = [&](const QString &change) {
        db1->ExecuteCommand(change);
        window->mnuRefreshClick();
        window->SelectCandidate(Free[1]);
        return window->viewGridSQL->CellText("Why Not");
    };
    EXPECT_TRUE(
        reasons(
            Sql("UPDATE OrderCareer SET Employee_ID = ?, StartDate = '20270104' WHERE Order_ID = '00000091'", Free[1]))
            .contains("Career job from 01/04/2027"));
    EXPECT_TRUE(
        reasons(Sql("UPDATE EmployeeAvailability SET Last_Date_Available = '20261231' WHERE Employee_ID = ?", Free[1]))
            .contains("Available until 12/31/2026"));
    EXPECT_TRUE(window->Notes().contains("must be approved"));
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET Phone = '2175550199' WHERE Employee_ID = ?", Free[1]));
    TellOpenScreens("EM01", Free[1]); // who was opened from the list
    EXPECT_EQ(window->viewGridSQL->CellText("Phone"), "(217) 555-0199");
    Press(Qt::Key_F3);
    EXPECT_TRUE(TakeMessages().contains("must be approved before being assigned"));
}

TEST_F(MatchWindow, ChangeableColumnsAreShownAndSortedAsWhatTheyAre)
{
    const char *counts[] = {"100", "20", "3"};
    for (int i = 0; i < 3; ++i)
        db1->ExecuteCommand(Sql("UPDATE EmployeeMaster "
                                "SET Assignment_Total_Count = ?, CreateDatetime = '20260205', Phone = '2175550143', "
                                "PlacementCareer = 1 WHERE Employee_ID = ?",
                                counts[i], Free[i]));
    const auto choose = [this](const QList<int> &keys) { // in all, entered on, phone, status, career
        db1->ExecuteCommand(Sql("DELETE FROM QuillonColumnMaster WHERE QuillonKey = ?", Match));
        for (int i = 0; i < keys.size(); ++i)
            db1->ExecuteCommand(
                Sql("INSERT INTO QuillonColumnMaster (QuillonKey, Column_Number, ColumnKey) VALUES (?, ?, ?)", Match,
                    i + 1, keys[i]));
    };
    choose({61, 36, 4});
    TfrmQuillonOrder *match = Opened();
    TJexGridSQL &grid = *match->viewGridSQL;
    grid.SetJexSortOrder(QString::number(grid.Metrics().IndexByName("ChangeColumn A")) + " DESC");
    match->doQuillonSearch();
    EXPECT_EQ(QStringList({grid.CellText("ChangeColumn A", 1), grid.CellText("ChangeColumn A", 2),
                           grid.CellText("ChangeColumn A", 3)}),
              QStringList({"100", "20", "3"}));
    EXPECT_EQ(grid.CellText("ChangeColumn B", 1), "2/5/2026");
    EXPECT_EQ(grid.CellText("ChangeColumn C", 1), "(217) 555-0143");
    choose({143, 129, 87});
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeSkill WHERE Employee_ID = ? "
                            "INSERT INTO EmployeeSkill (Employee_ID, Skill_ID) SELECT ?, MIN(Code) FROM IO_Skill",
                            Free[0], Free[0]));
    match->doQuillonSearch();
    match->SelectCandidate(Free[0]);
    EXPECT_EQ(grid.CellText("ChangeColumn A"), "Yes");
    EXPECT_EQ(grid.CellText("ChangeColumn B"), "Active");
    EXPECT_EQ(grid.CellText("ChangeColumn C"), Stored("SELECT TOP 1 Description FROM IO_Skill ORDER BY Code"));

    const QString score = Stored("SELECT ColumnKey FROM QuillonColumn WHERE SearchColumn = 'Score_2'");
    choose({score.toInt()});
    db1->ExecuteCommand("DELETE FROM EmployeeTestScore");
    for (int i = 0; i < 3; ++i)
        db1->ExecuteCommand(
            Sql("INSERT INTO EmployeeTestScore (Employee_ID, Score_2) VALUES (?, ?)", Free[i], counts[i]));
    match->doQuillonSearch();
    EXPECT_EQ(grid.CellText("ChangeColumn A", 1), "100");
    EXPECT_EQ(grid.CellText("ChangeColumn A", 2), "20");
    db1->ExecuteCommand(Sql("UPDATE EmployeeTestScore SET Score_2 = 'B' WHERE Employee_ID = ?", Free[0]));
    match->doQuillonSearch();
    EXPECT_EQ(grid.CellText("ChangeColumn A", 1), "B");
    match->Close();
}

TEST_F(MatchWindow, UnticksTheResumesThatItHasSent)
{
    Configure("Korvel\\Quillon\\SendResumesIndividually");
    Configure("Korvel\\Quillon\\IgnoreIndividualEmailTemplate");
    db1->ExecuteCommand(Sql("DELETE FROM Resume WHERE Employee_ID = ? INSERT INTO Resume (Employee_ID, Resume_RTF) "
                            "VALUES (?, '{\\rtf1 Worked at Harbor\\par}')",
                            Free[0], Free[0]));
    User.MSWordAccessOK = true;
    TfrmQuillonOrder *match = Opened();
    match->SelectCandidate(Free[0]);
    TJexGridSQL &grid = *match->viewGridSQL;
    grid.Tick("Resume", true);
    grid.AfterCheckboxEvent(true, grid.Metrics().IndexByName("Resume"), grid.GetRow());
    grid.OnJustBeforePopupMenu(0, 1);
    WhenModal([&](TForm &history) {
        Answer(mrNo); // it isn't saved
        history.SetModalResult(mrCancel);
    });
    match->popCandidate->ItemByCaption("Send Resumes via Email")->trigger();
    EXPECT_FALSE(TakeBackModals());
    EXPECT_EQ(grid.CellText("Resume"), "0");
    User = {};
}

TEST_F(MatchWindow, RemovesARangeAndNotesIt)
{
    TfrmQuillonOrder *window = Opened();
    window->viewGridSQL->SetRow(2);
    Press(Qt::Key_F10);
    window->viewGridSQL->SetRow(3);
    Press(Qt::Key_F12);
    EXPECT_EQ(window->viewGridSQL->GetRowCount(), 2);
    EXPECT_TRUE(window->Caption().contains("2  candidates qualify for order " + Order));
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM QuillonAuditTrail "
                                      "WHERE QuillonKey = ? AND Action_Performed LIKE 'Removed Employee - %'",
                                      Match)),
              "2");
}

TEST_F(MatchWindow, OneWhoCannotBeRemovedIsNamed)
{
    db1->ExecuteCommand(
        "CREATE TABLE dbo.Kept (QuillonKey char(8), Employee_ID char(8), "
        "CONSTRAINT FK_Kept FOREIGN KEY (QuillonKey, Employee_ID) REFERENCES dbo.QuillonDetail (QuillonKey, "
        "Employee_ID))");
    db1->ExecuteCommand(Sql("INSERT INTO Kept VALUES (?, ?)", Match, Free[1]));
    TfrmQuillonOrder *window = Opened();
    const QString name = window->viewGridSQL->CellText("Employee Name", 2);
    window->viewGridSQL->SetRow(1);
    Press(Qt::Key_F10);
    window->viewGridSQL->SetRow(3);
    Press(Qt::Key_F12);
    EXPECT_TRUE(TakeShown().contains("Error deleting employee " + name + " from the Quillon temp tables"));
    EXPECT_EQ(window->viewGridSQL->GetRowCount(), 3); // who came before is gone
}

TEST_F(MatchWindow, ALateColleagueIsToldBeforeHeTakesThePlaceToo)
{
    db1->ExecuteCommand(
        Sql("UPDATE OrderMaster SET quantity_needed = Quantity_Active_Count + 1 WHERE Order_ID = ?", Order));
    Opened();
    WhenModal([&](TForm &dialog) {
        Press(Qt::Key_A, Qt::AltModifier);
        Connect()->ExecuteCommand(
            Sql("INSERT INTO OrderAssignment (Assignment_ID, Order_ID, Employee_ID, Start_DateTime, CreateUser) "
                "VALUES ('LATE', ?, ?, GETDATE(), 'JONES')",
                Order, Free[3]));
        auto *end = dialog.Find<TJexxDate>("pdmeEndEstimate");
        EXPECT_FALSE(end->GetDate().isValid()) << "the order goes on past its estimated end";
        end->SetDate(QDate::currentDate().addDays(30));
        Answer(mrNo);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("has just been filled"));
        EXPECT_TRUE(dialog.Showing());
        Answer(mrNo); // and doesn't save on closing
        Press(Qt::Key_Escape);
    });
    Press(Qt::Key_F3);
    EXPECT_EQ(db1->ExecuteCommand(
                  Sql("SELECT COUNT(*) FROM OrderAssignment WHERE Order_ID = ? AND Employee_ID = ?", Order, Free[0])),
              "0");
}

// What opens above the window, at the usual font size and at a larger one.
TEST_F(MatchWindow, ItsDialogsAreLaidOutWell)
{
    const QString career = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'C'");
    db1->ExecuteCommand(Sql("UPDATE OrderCareer SET Employee_ID = NULL WHERE Order_ID = ?", career));
    TfrmQuillonOrder *window = Opened();
    int opened = 0;
    const auto look = [&](const char *name, const std::function<void()> &open) {
        SCOPED_TRACE(name);
        WhenModal([&, name](TForm &dialog) {
            ++opened;
            SavePicture(&dialog, name);
            EXPECT_EQ(LayoutFaults(&dialog), "");
            dialog.SetModalResult(mrCancel);
        });
        open();
        EXPECT_EQ(TakeMessages(), "");
        EXPECT_FALSE(TakeBackModals());
    };
    look("QuillonQuickCriteria", [&] { window->SetCriteria(); });
    look("QuillonAdvancedOptions",
         [&] { MakeDialog<TfrmQuillonAdvancedOptions>(Match, Order, QStringList())->ShowModal(); });
    look("QuillonChangeColumn", [&] { MakeDialog<TfrmQuillonChangeColumn>(Match, Order, 1)->ShowModal(); });
    look("QuillonWaitingPeriod", [&] { OpenACAWaitingPeriodSearch(Match); });
    look("QuillonEligibility", [&] { OpenEligibilityReportSearch(Match); });
    look("SendHow", [] { AskHowToSend(); });
    look("ACAClassification", [] { AskACAClassification(); });
    look("BenefitsPlan", [] { AskBenefitsPlan(); });
    look("CandidateExport", [&] { ExportCandidates(Order, Match, {{Free[0], ""}}); });
    look("CareerProcess", [&] { CareerOrderProcessManager(Free[0], career); });
    look("CandidateOffer", [&] { COMPLETE_AGENDA_FROM_UM(Free[0], career, "MO", "NOAGENDAID"); });
    COMPLETE_AGENDA_FROM_UM(Free[0], career, "MO", "00000000");
    EXPECT_TRUE(TakeMessages().contains("completed or deleted this item")); // by a colleague
    DoQuickview(Free[0], Order, Match);
    Serve();
    TForm *view = g_wq.NewestForm();
    SavePicture(view, "QuickView");
    EXPECT_EQ(LayoutFaults(view), "");
}

// A recruiter's main way, with the keyboard alone: an earlier order is taken again, its match finds the people, and
// three of them are placed.
TEST_F(MatchWindow, FromANewOrderToThreePeopleInFewKeys)
{
    db1->ExecuteCommand("UPDATE OrderMaster SET IsJobLibrary = 0");
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET IsJobLibrary = 1, quantity_needed = 3, User_Owner = 'RUTH' "
                            "WHERE Order_ID = ?",
                            Order));
    int keys = 0;
    const auto press = [&](int key, Qt::KeyboardModifiers shift = {}) {
        ++keys;
        Press(key, shift);
    };
    const auto type = [&](const char *digits) {
        for (; *digits; ++digits)
            press(Qt::Key(*digits));
    };
    WhenModal([&](TForm &library) {
        const auto go = [&](const char *field) {
            for (int tries = 0; tries < 30 && !Control(&library, field)->isAncestorOf(QApplication::focusWidget());
                 ++tries)
                press(Qt::Key_Tab);
        };
        go("pdmeStart");
        type(qPrintable(QDate::currentDate().addDays(3).toString("MMddyyyy")));
        press(Qt::Key_Tab);
        type("0800A");
        go("pddEndEstimate");
        type(qPrintable(QDate::currentDate().addDays(84).toString("MMddyyyy")));
        press(Qt::Key_Q, Qt::AltModifier);
    });
    WhenModal([](TForm &criteria) { // runs by itself
        for (int i = 0; i < 50 && criteria.Showing(); ++i)
            Serve();
    });
    LoadJobLibrary();
    Serve();
    keys += int(Messages().size()); // about the order's hours
    TakeMessages();
    auto *match = g_wq.FindForm<TfrmQuillonOrder>();
    ASSERT_TRUE(match);
    EXPECT_NE(match->OrderID(), Order);
    ASSERT_GE(match->viewGridSQL->GetRowCount(), 3);
    match->activateWindow();
    Serve();
    while (match->viewGridSQL->ColumnCheckCount("Assign") < 3 && keys < 60)
        press(match->viewGridSQL->CellText("Why Not").isEmpty() ? Qt::Key_Insert : Qt::Key_Down);
    for (int i = 0; i < 3; ++i) {
        WhenModal([&, i](TForm &) {
            if (i == 0)
                press(Qt::Key_A, Qt::AltModifier);
            press(Qt::Key_F9);
        });
        WhenModal([&](TForm &) { press(Qt::Key_Escape); });
    }
    press(Qt::Key_M, Qt::AltModifier);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM OrderAssignment WHERE Order_ID = ?", match->OrderID())),
              "3");
    EXPECT_LE(keys, 60);
}

// The days of an advanced schedule belong to an assignment, which is there before the offer is accepted, and goes
// again.
TEST_F(MatchWindow, AnOfferThatIsGivenUpLeavesNoAssignment)
{
    const QString order = db1->ExecuteCommand("SELECT TOP 1 S.ORDER_ID FROM ORDER_SCHEDULE S "
                                              "JOIN OrderMaster O ON O.Order_ID = S.ORDER_ID WHERE O.OrderType = 'T' "
                                              "ORDER BY S.ORDER_ID");
    const auto assignments = [&] {
        return db1->ExecuteCommand(
            Sql("SELECT COUNT(*) FROM OrderAssignment WHERE Order_ID = ? AND Employee_ID = ?", order, Free[0]));
    };
    WhenModal([&](TForm &offer) {
        Press(Qt::Key_A, Qt::AltModifier);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("at least one day"));
        EXPECT_EQ(assignments(), "0");
        WhenModal([](TForm &schedule) { schedule.SetModalResult(mrCancel); });
        Click(&offer, "pbCalendar");
        EXPECT_EQ(assignments(), "1");
        Answer(mrNo);
        Press(Qt::Key_Escape);
    });
    EXPECT_EQ(LoadAssignmentOfferScreen({.OrderID = order, .EmployeeID = Free[0]}), "");
    EXPECT_EQ(assignments(), "0");
}

// The library of matches would have a line without a name.
TEST_F(MatchWindow, TheMatchOfAnOrderWithoutDescriptionHasItsTitle)
{
    db1->ExecuteCommand(Sql("DELETE FROM QuillonSearches WHERE OrderKey = ?", Order));
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET Position_Title = 'Office help' WHERE Order_ID = ?", Order));
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT QuillonDescription FROM QuillonSearches WHERE QuillonKey = ?",
                                      InitializeQuillon(Order, {}))),
              "Office help");
}

// A career order: planned, offered and filled from the match, and freed again by a fall-off.
TEST_F(MatchWindow, ACareerOrderIsFilledAndFreedFromItsMatch)
{
    Order = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'C'");
    db1->ExecuteCommand(Sql("UPDATE OrderCareer SET Employee_ID = NULL WHERE Order_ID = ?", Order));
    db1->ExecuteCommand(
        Sql("UPDATE OrderMaster SET End_Actual_Reason = NULL, End_Actual_Date = NULL, Status = '1' WHERE Order_ID = ?",
            Order));
    db1->ExecuteCommand(Sql("DELETE FROM QuillonSearches WHERE OrderKey = ?", Order));
    AddCandidates(InitializeQuillon(Order, "Career"), Free);
    const auto placed = [&] {
        return db1->ExecuteCommand(Sql("SELECT Employee_ID FROM OrderCareer WHERE Order_ID = ?", Order)).trimmed();
    };
    TfrmQuillonOrder *window = Opened();
    const QString candidate = window->CurrentEmployee();
    const auto now = [this](const char *event, std::function<void(TForm &)> then) {
        WhenModal([=, this](TForm &manager) {
            dynamic_cast<TJexCombo *>(Control(&manager, "cmbEventCandidate"))->SelectCode(event);
            WhenModal(then);
            Click(&manager, "pbNowCandidate");
            manager.SetModalResult(mrCancel);
        });
    };
    now("MO", [this](TForm &offer) {
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().startsWith("Please enter the salary"));
        Type(&offer, "dfSalaryAccepted", "50000");
        Press(Qt::Key_F9);
    });
    Press(Qt::Key_F3);
    EXPECT_EQ(placed(), candidate);
    EXPECT_EQ(window->viewGridSQL->CellText("Response"), "Accepted");
    window->viewGridSQL->SetRow(window->viewGridSQL->GetRow() % 4 + 1);
    Press(Qt::Key_F3);
    EXPECT_TRUE(TakeMessages().contains("Someone is already placed"));
    window->SelectCandidate(candidate);
    db1->ExecuteCommand(Sql("INSERT INTO AR_INVOICE_DETAIL (DocumentKey, SequenceKey, OrderKey, EmployeeKey) "
                            "VALUES ('IVC000000004711', 1, ?, ?)",
                            Order, candidate));
    now("FO", [](TForm &) { Press(Qt::Key_F9); });
    Answer(mrYes); // he has work now
    Press(Qt::Key_F3);
    EXPECT_EQ(placed(), "");
    EXPECT_TRUE(TakeMessages().contains("was invoiced: IVC000000004711"));
    EXPECT_EQ(db1->ExecuteCommand(
                  Sql("SELECT COUNT(*) FROM Planner WHERE OrderKey = ? AND IsCompleted = 0 AND EmployeeKey = ?", Order,
                      candidate)),
              "0");
}

TEST_F(MatchWindow, AdvancedCriteriaStandInWordsAlsoWhenTheyAreSorted)
{
    db1->ExecuteCommand(Sql("INSERT INTO QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Group_Number, "
                            "Condition, DataValue, IsSpecialCriteria) VALUES (?, 1, 61, 0, 'BETWEEN', '1@2', 0), "
                            "(?, 2, 201, 0, '>=', '60', 0)",
                            Match, Match));
    TIniFile(CustomLabelINIFileName()).WriteString("CustomLabel", "Test_UD_1", "Words a Minute");
    WhenModal([](TForm &list) {
        TJexGridSQL &grid = *dynamic_cast<TfrmQuillonAdvancedOptions &>(list).viewGridSQL;
        EXPECT_EQ(grid.CellText("Value"), "1 (AND) 2");
        grid.SortBy("10 DESC");
        EXPECT_EQ(grid.CellText("Label", 1), "Words a Minute"); // as the agency calls the first test
        EXPECT_EQ(grid.CellText("Value", 2), "1 (AND) 2");
        list.SetModalResult(mrCancel);
    });
    MakeDialog<TfrmQuillonAdvancedOptions>(Match, Order, QStringList())->ShowModal();
}

TEST_F(MatchWindow, AnAdvancedCriterionComesBackAsItWasStored)
{
    const QString skill = db1->ExecuteCommand("SELECT MIN(Skill_ID) FROM EmployeeSkill");
    const struct {
        int Column;
        const char *Condition;
        QString Value;
    } cases[] = {{1, "LIKE", "port"}, {61, "BETWEEN", "1@2"},        {36, "<=", "01/05/2026"}, {129, "<>", "2"},
                 {87, "LIKE", skill}, {88, "LIKE*>=", skill + "*5"}, {39, "IS NOT NULL", ""}};
    for (const auto &one : cases) {
        SCOPED_TRACE(one.Column);
        db1->ExecuteCommand("DELETE FROM WORK_QuillonCriteriaAdvance");
        db1->ExecuteCommand(Sql("INSERT INTO WORK_QuillonCriteriaAdvance (QuillonKey, Bitmap, Sequence, Column_ID, "
                                "Group_Number, Condition, DataValue) VALUES (?, 1, 1, ?, 1, ?, ?)",
                                Match, one.Column, one.Condition, one.Value));
        WhenModal([&](TForm &form) {
            SavePicture(&form, "QuillonAdvancedCriteria" + QString::number(one.Column));
            EXPECT_EQ(LayoutFaults(&form), "");
            Press(Qt::Key_F9);
        });
        EXPECT_EQ(MakeDialog<TfrmQuillonAdvancedCriteria>(Match, Order, "1", QString::number(one.Column))->ShowModal(),
                  mrOk);
        EXPECT_EQ(TakeMessages(), "");
        EXPECT_EQ(db1->OKExecuteCommand("SELECT Column_ID, Group_Number, Condition, DataValue "
                                        "FROM WORK_QuillonCriteriaAdvance",
                                        "|")
                      .remove(' '),
                  QString("%1|1|%2|%3|").arg(one.Column).arg(one.Condition, one.Value).remove(' '));
    }
}

TEST_F(MatchWindow, AnAdvancedCriterionIsAdded)
{
    const struct {
        const char *Column, *Condition, *Field, *Value, *Stored;
    } cases[] = {{"1", "LIKE", "pdeText1", "Rantoul", "LIKE|Rantoul|"},
                 {"70", "RADIUS", "pdePostalCode1", "61866", "RADIUS|25*61866|"}};
    for (const auto &one : cases) {
        SCOPED_TRACE(one.Column);
        db1->ExecuteCommand("DELETE FROM WORK_QuillonCriteriaAdvance");
        WhenModal([&](TForm &form) {
            auto &criterion = dynamic_cast<TfrmQuillonAdvancedCriteria &>(form);
            ASSERT_TRUE(criterion.Column.Choose(one.Column));
            criterion.Parts[0].Show(one.Condition, "25*");
            Type(&form, one.Field, "");
            Press(Qt::Key_F9);
            EXPECT_TRUE(TakeMessages().contains("Please enter a value for the criteria"));
            Type(&form, one.Field, one.Value);
            Press(Qt::Key_F9);
        });
        EXPECT_EQ(MakeDialog<TfrmQuillonAdvancedCriteria>(Match, Order)->ShowModal(), mrOk);
        EXPECT_EQ(TakeMessages(), "");
        EXPECT_EQ(db1->OKExecuteCommand("SELECT Condition, DataValue FROM WORK_QuillonCriteriaAdvance", "|"),
                  one.Stored);
    }
}

TEST_F(MatchWindow, QuickCriteriaComeBackAsTheyWereStored)
{
    const auto stored = [this] {
        return db1->GetNColumnsToList(Sql("SELECT RTRIM(Column_ID) + ' ' + Condition + ' ' + DataValue "
                                          "FROM QuillonCriteriaQuick WHERE QuillonKey = ? "
                                          "ORDER BY Column_ID, DataValue",
                                          Match));
    };
    const auto run = [this] {
        WhenModal([](TForm &) { Press(Qt::Key_F9); });
        g_wq.FindForm<TfrmQuillonOrder>()->SetCriteria();
        EXPECT_EQ(TakeMessages(), "");
    };
    TfrmQuillonOrder *window = Opened();
    run(); // a new match asks for active people without work in the user's branch
    EXPECT_EQ(stored(), QStringList({"59 = 0", "62 = SPR", "129 = 1"}));
    EXPECT_GT(window->viewGridSQL->GetRowCount(), 4);
    const QString skill = db1->ExecuteCommand("SELECT MIN(Skill_ID) FROM EmployeeSkill");
    for (const auto &[column, condition, value] : std::initializer_list<std::tuple<int, const char *, QString>>{
             {87, "LIKE", skill},
             {73, "=", db1->ExecuteCommand("SELECT MIN(Code) FROM IO_ServiceArea WHERE type = 'T'")},
             {141, "=", "1"},
             {145, "=", "1"},
             {146, "LIKE", "nights"},
             {170, "CONTAINS", "driver"}})
        db1->ExecuteCommand(
            Sql("INSERT INTO QuillonCriteriaQuick (QuillonKey, Sequence, Column_ID, Group_Number, Condition, "
                "DataValue) VALUES (?, ?, ?, 0, ?, ?)",
                Match, column, column, condition, value));
    const QStringList before = stored();
    db1->ExecuteCommand("UPDATE CFG_BranchProfile SET IsVisible = 0 WHERE Branch_ID = 'SPR'"); // closed meanwhile
    run();
    EXPECT_EQ(stored(), before);

    // Who presses F9 again while the candidates are looked for starts no second search within the first.
    int searches = 0;
    WhenModal([&](TForm &criteria) {
        QObject::connect(criteria.Find<QProgressBar>("Gauge"), &QProgressBar::valueChanged, &criteria,
                         [&](int percent) {
                             if (percent == 60 && ++searches == 1)
                                 Press(Qt::Key_F9);
                         });
        Press(Qt::Key_F9);
    });
    window->SetCriteria();
    EXPECT_EQ(searches, 1);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(MatchWindow, HealthSearchesComeBackAsTheyWereStored)
{
    const QString group = db1->ExecuteCommand("SELECT MIN(PRTaxGroupKey) FROM PR_TAX_GROUP"),
                  plan = db1->ExecuteCommand("SELECT MAX(Code) FROM CodeVacation");
    for (const auto &[open, table, values] :
         {std::tuple(&OpenACAWaitingPeriodSearch, "QuillonCriteriaACAWaitingPeriodSearch",
                     Sql("?, (SELECT MAX(Code) FROM HEALTHCARE_ACA_CLASSIFICATIONS), '01/05/2026', '02/05/2026', 30, 4",
                         group)),
          std::tuple(&OpenEligibilityReportSearch, "QuillonCriteriaEligibilityReportSearch",
                     Sql("'SPR', 'Vacation', ?, 30, '>=', 5", plan))}) {
        SCOPED_TRACE(table);
        db1->ExecuteCommand(Sql("INSERT INTO ? SELECT ?, ", SqlName(table), Match) + values);
        const auto row = [&] {
            return db1->OKExecuteCommand(Sql("SELECT * FROM ? WHERE QuillonKey = ?", SqlName(table), Match), "|");
        };
        const QString before = row();
        WhenModal([](TForm &) { Press(Qt::Key_F9); });
        open(Match);
        EXPECT_EQ(TakeMessages(), "");
        EXPECT_EQ(row(), before);
    }
}

TEST_F(MatchWindow, NewPeopleHaveTheHealthClassOfTheirCompany)
{
    EXPECT_EQ(
        db1->ExecuteCommand(
            Sql("INSERT HEALTHCARE_TAX_GROUPS (tax_group, calendar_year, is_active, default_aca_classification) "
                "VALUES ('LARK', 2027, 1, '2') "
                "UPDATE EmployeePRMaster SET aca_classification = NULL, HireDate = '1/8/2026', HireDateAdjusted = NULL "
                "WHERE Employee_ID = '00000187' "
                "INSERT QuillonCriteriaACAWaitingPeriodSearch VALUES (?, 'LARK', '2', '1/5/2026', '2/5/2026', 9999, 4) "
                "SELECT Employee_ID, 0 AS PercentMatch INTO #QuillonDetailTemp FROM EmployeePRMaster "
                "EXECUTE JexQuillon_EXECUTE_SPECIALCRITERIA ? SELECT MAX(Employee_ID) FROM #QuillonDetailTemp",
                Match, Match)),
        "00000187");
}

TEST_F(MatchWindow, AnOrderWithoutAMatchChoosesOne)
{
    db1->ExecuteCommand(
        Sql("UPDATE QuillonSearches SET OrderKey = NULL, UserKey = 'RUTH' WHERE QuillonKey = ?", Match));
    db1->FUserName = "RUTH";
    WhenModal([](TForm &list) {
        auto &matches = dynamic_cast<TBaseViewGridForm &>(list);
        EXPECT_EQ(matches.viewGridSQL->GetRowCount(), 0); // none was for the same job
        Type(&list, "pdeCriteria", "Test");
        Press(Qt::Key_Return);
        matches.viewGridSQL->SelectRow({"Description"}, {"Test"});
        matches.mnuSelectClick();
    });
    TfrmQuillonOrder *window = Opened();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->viewGridSQL->GetRowCount(), 4); // a copy: the chosen one stays as it is
    EXPECT_NE(window->QuillonKey(), Match);
}
