// What a recruiter does with the people and companies that were found.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "matching/Matches.h"
#include "matching/export/CandidateExport.h"
#include "matching/matching.h"
#include "matching/search/SearchResults.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/IniFile.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QListWidget>
#include <QPrinter>
#include <QTemporaryDir>
#include <QTreeWidget>

namespace
{
class Lists : public AgencyTest
{
protected:
    Lists()
    {
        SetForcedPath(FFolder.path());
        db1->FUserName = "RUTH";
    }
    ~Lists() override { SetForcedPath({}); }
    const QTemporaryDir FFolder;
};
} // namespace

TEST_F(Lists, ASearchIsTypedAndItsResultWorkedThrough)
{
    WhenModal([this](TForm &criteria) {
        auto *applied = criteria.Find<TJexCheckbox>("pdcbUseApplicationDateRange");
        applied->SetChecked(true);
        Type(&criteria, "pdmeAppDateStart", "6/30/2026");
        Type(&criteria, "pdmeAppDateEnd", "1/1/2026");
        Type(&criteria, "pdeQuickSearchText", "forklift");
        Press(Qt::Key_Return);
        EXPECT_TRUE(TakeMessages().contains("not before the start"));
        applied->SetChecked(false);
        Press(Qt::Key_F9);
    });
    LoadFennickCriteriaForm();
    Serve();
    auto *results = g_wq.FindForm<TfrmFennickResults>();
    ASSERT_TRUE(results);
    TJexGridSQL &grid = *results->viewGridSQL;
    const int count = grid.GetRowCount();
    ASSERT_GT(count, 5);
    EXPECT_TRUE(results->pdeResumeBIORTF->PlainText().contains("forklift", Qt::CaseInsensitive));
    EXPECT_FALSE(results->pdeResumeBIORTF->extraSelections().isEmpty());
    const QString second = grid.CellText("Employee ID", 2);
    grid.OnJustBeforePopupMenu(0, 1);
    EXPECT_TRUE(results->popCandidate->ItemByCaption("Quickview")->isVisible());
    SavePicture(results, "SearchResults");
    grid.SetRow(2);
    results->popCandidate->ItemByCaption("Select Candidate")->trigger();
    grid.SetJexSortOrder("2 DESC");
    results->GetQualifiedCandidates();
    EXPECT_EQ(results->Marked(true), QStringList{second});
    results->popCandidate->ItemByCaption("Delete All Unselected")->trigger();
    EXPECT_EQ(grid.GetRowCount(), 1);
    EXPECT_EQ(results->Marked(false), QStringList{second});
    grid.Grid().OnHeadingClick(3);
    EXPECT_TRUE(grid.JexSortOrder().startsWith("3")) << "who was removed is no reason not to sort the others";
    results->popCandidate->ItemByCaption("Delete")->trigger();
    grid.OnJustBeforePopupMenu(0, 0);
    EXPECT_FALSE(results->popCandidate->ItemByCaption("Quickview")->isVisible());
    EXPECT_TRUE(results->popCandidate->ItemByCaption("New Search")->isVisible());
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(Lists, ACallListHasWhoAnsweredSoAndWhoDidNotAnswer)
{
    const QString order = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'T'");
    const QStringList people =
        db1->GetOneColumn("SELECT TOP 4 Employee_ID FROM EmployeeMaster WHERE Phone > '' ORDER BY Employee_ID", 1);
    WhenModal([this](TForm &wizard) {
        auto *formats = dynamic_cast<QListWidget *>(Control(&wizard, "lbFormats"));
        formats->setCurrentItem(formats->findItems("InstaStaff", Qt::MatchExactly).value(0));
        Click(&wizard, "ButtonNext");
        Click(&wizard, "ButtonNext"); // considering and other answers, as proposed
        Type(&wizard, "pdeDescription", "Who/what");
        Type(&wizard, "pdeFolder", FFolder.path());
        Click(&wizard, "ButtonNext");
        EXPECT_TRUE(TextOf(&wizard, "lblProblem").contains("invalid characters"));
        Type(&wizard, "pdeDescription", "Monday");
        SavePicture(&wizard, "ExportDescription");
        EXPECT_EQ(LayoutFaults(&wizard), "");
        Click(&wizard, "ButtonNext");
        EXPECT_TRUE(TextOf(&wizard, "lblFinished").contains("Export Completed"));
        wizard.SetModalResult(mrCancel);
    });
    ExportCandidates(
        order, "",
        {{people[0], "Accepted"}, {people[1], "Considering"}, {people[2], "Declined No car"}, {people[3], ""}});
    EXPECT_EQ(db1->GetOneColumn("SELECT employee_id FROM EXPORT_LIST_MEMBERSHIP ORDER BY 1", 1),
              QStringList({people[1], people[3]}));
    EXPECT_FALSE(db1->DoesTableRowExist("EXPORT_LIST_MEMBERSHIP", "Phone IS NULL"));
    EXPECT_EQ(QDir(FFolder.path()).entryList({"Monday.*"}).size(), 1);

    WhenModal([this](TForm &wizard) {
        Click(&wizard, "ButtonNext");
        Click(&wizard, "ButtonNext");
        Type(&wizard, "pdeDescription", "Tuesday");
        Click(&wizard, "ButtonNext");
        EXPECT_TRUE(TextOf(&wizard, "lblFinished").contains("Nothing was exported"));
        wizard.SetModalResult(mrCancel);
    });
    ExportCandidates(order, "", {{people[0], "Accepted"}});
    EXPECT_TRUE(QDir(FFolder.path()).entryList({"Tuesday.*"}).isEmpty());
}

TEST_F(Lists, WhatToDoAfterAListWasSentCanBePrinted)
{
    const QString file = FFolder.filePath("Steps.pdf");
    const auto choose = std::exchange(ChoosePrinter, [&](QPrinter &printer, bool) {
        printer.setOutputFileName(file);
        return true;
    });
    WhenModal([](TForm &steps) {
        EXPECT_TRUE(TextOf(&steps, "lblFinished").contains("Create a Broadcast"));
        SavePicture(&steps, "ExportSteps");
        EXPECT_EQ(LayoutFaults(&steps), "");
        Click(&steps, "ButtonPrint");
        steps.SetModalResult(mrCancel);
    });
    ShowCallEmAll(db1->ExecuteCommand("EXECUTE EXPORT_CREATE 'C05', 'Monday', ''"), "");
    ChoosePrinter = choose;
    EXPECT_GT(QFileInfo(file).size(), 1000);
}

TEST_F(Lists, AProspectListIsDefinedRunAndRemembered)
{
    LogIn("RUTH");
    db1->ExecuteCommand("UPDATE CustomerMaster SET Customer_Name = 'O''Hara Mills' "
                        "WHERE Customer_ID = (SELECT MIN(D.Customer_ID) FROM DivisionMaster D "
                        "JOIN ContactMaster C ON C.Division_ID = D.Division_ID)");
    SetIniFileValue(CustomLabelINIFileName(), "CustomLabel", "Customer_UD_2", "Fleet"); // a field of the agency's own
    const auto command = [](TForm &dialog, const char *caption) {
        auto &menu = *dialog.All<TJexSmoothMenu>().front();
        menu.Click(menu.MenuItemByCaption(caption));
    };
    WhenModal([&](TForm &lists) { command(lists, "New"); });
    WhenModal([&](TForm &criteria) {
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("At least one item must be in the required group"));
        WhenModal([](TForm &criterion) {
            auto *names = dynamic_cast<QListWidget *>(Control(&criterion, "lvCriteria"));
            EXPECT_EQ(names->findItems("Fleet", Qt::MatchExactly).size(), 1);
            names->setCurrentItem(names->findItems("Customer Name", Qt::MatchExactly).value(0));
            Type(&criterion, "pdeValue1", "o'h");
            Press(Qt::Key_R, Qt::AltModifier);
            SavePicture(&criterion, "TobrinCriterion");
            EXPECT_EQ(LayoutFaults(&criterion), "");
            Press(Qt::Key_F9);
        });
        command(criteria, "New Criteria");
        command(criteria, "Save");
    });
    OpenScreen(TLoader::ShowTobrinForm);
    Serve();
    auto *window = dynamic_cast<TBaseViewGridForm *>(g_wq.Forms().at(0));
    ASSERT_TRUE(window);
    EXPECT_EQ(TakeMessages(), "");
    ASSERT_GT(window->viewGridSQL->GetRowCount(), 0);
    EXPECT_EQ(window->viewGridSQL->CellText("Customer"), "O'Hara Mills");
    const auto recent = [] {
        return TIniFile(GetReadWritePathUser() + "daduri.ini").ReadSectionValues(SectionOf(User.ID, "Tobrin")).size();
    };
    EXPECT_EQ(recent(), 1);

    // A criterion keeps the code that the list of codes no longer shows.
    db1->ExecuteCommand("INSERT INTO USListCriteria (USListKey, USCriteriaKey, Grouping, Condition, ConditionValue) "
                        "SELECT MAX(USListKey), 22, 1, 'EQUAL TO', 'GONE' FROM USList");
    WhenModal([&](TForm &criteria) {
        auto *rows = dynamic_cast<QTreeWidget *>(Control(&criteria, "lvCriteriaList"));
        rows->setCurrentItem(rows->topLevelItem(1));
        WhenModal([](TForm &criterion) {
            EXPECT_EQ(criterion.Find<TJexCombo>("pdcbValue")->GetCDCode(), "GONE");
            criterion.SetModalResult(mrCancel);
        });
        command(criteria, "Edit Criteria");
        criteria.SetModalResult(mrCancel);
    });
    command(*window, "Set List Criteria");
    db1->ExecuteCommand("DELETE FROM USListCriteria WHERE ConditionValue = 'GONE'");

    // Another one that is given up leaves it as it is; when it is deleted, nothing of it stays.
    SavePicture(window, "TobrinWindow");
    WhenModal([&](TForm &criteria) {
        SavePicture(&criteria, "TobrinCriteria");
        EXPECT_EQ(LayoutFaults(&criteria), "");
        criteria.SetModalResult(mrCancel);
    });
    command(*window, "Set List Criteria");
    WhenModal([&](TForm &lists) {
        SavePicture(&lists, "TobrinLists");
        EXPECT_EQ(LayoutFaults(&lists), "");
        command(lists, "New");
    });
    WhenModal([](TForm &criteria) { criteria.SetModalResult(mrCancel); });
    command(*window, "Manage Lists");
    command(*window, "Refresh");
    EXPECT_EQ(window->viewGridSQL->CellText("Customer"), "O'Hara Mills");
    db1->ExecuteCommand("UPDATE USListCriteria SET USCriteriaKey = 29, ConditionValue = '(217) 555-'"); // as shown
    command(*window, "Refresh");
    const int found = window->viewGridSQL->GetRowCount();
    EXPECT_GT(found, 1);

    // One that is combined with what is found later keeps everybody but those who have left.
    db1->ExecuteCommand("UPDATE USList SET IsMerge = 1 UPDATE USListCriteria SET ConditionValue = '999' "
                        "UPDATE ContactMaster SET INACTIVE = 1 "
                        "WHERE Contact_ID = (SELECT MIN(ContactKey) FROM USListResult)");
    command(*window, "Refresh");
    EXPECT_EQ(window->viewGridSQL->GetRowCount(), found - 1);

    // Who shares the account of the computer doesn't get at it by the recent ones.
    const QString list = db1->ExecuteCommand("SELECT MAX(USListKey) FROM USList");
    db1->ExecuteCommand("UPDATE USList SET IsPublic = 0, UserOwner = 'MAY'");
    window->Close();
    Serve();
    WhenModal([](TForm &lists) { lists.SetModalResult(mrCancel); });
    OpenScreen(TLoader::ShowTobrinForm, {.Key = list});
    Serve();
    auto *again = g_wq.FindForm<TBaseViewGridForm>();
    EXPECT_TRUE(!again || again->viewGridSQL->GetRowCount() == 0);
    db1->ExecuteCommand("UPDATE USList SET UserOwner = dbo.CurrentUserKey()");
    OpenScreen(TLoader::ShowTobrinForm, {.Key = list});
    Serve();
    window = g_wq.FindForm<TBaseViewGridForm>();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->viewGridSQL->GetRowCount(), found - 1);
    db1->ExecuteCommand("DELETE FROM USListCriteria DELETE FROM USListResult DELETE FROM USList");
    command(*window, "Refresh");
    EXPECT_EQ(window->viewGridSQL->GetRowCount(), 0);
    EXPECT_EQ(recent(), 0);
}

TEST_F(Lists, ANewMatchIsInTheOpenList)
{
    NewQuillon("Welders for the harbour");
    OpenScreen(TLoader::QuillonFromDeskTop);
    auto *list = g_wq.FindForm<TBaseViewGridForm>();
    ASSERT_TRUE(list);
    list->mnuRefreshClick();
    Serve();
    const int before = list->viewGridSQL->GetRowCount();
    ASSERT_GT(before, 0);
    {
        Transaction transaction(*db1);
        NewQuillon("Riggers for the harbour");
        transaction.Commit();
    }
    Serve();
    EXPECT_EQ(list->viewGridSQL->GetRowCount(), before + 1);
}
