// The small screens that all areas share.
#include "controls/fields/JexNumEdit.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseForm.h"
#include "screens/bases/PutFields.h"
#include "screens/dialogs/AlertBox.h"
#include "screens/dialogs/ErrorDescription.h"
#include "screens/dialogs/SortedListView.h"
#include "screens/dialogs/StatusWindow.h"
#include "screens/dialogs/Tips.h"
#include "screens/dialogs/WebBrowser.h"
#include "screens/shared/Dossier.h"

#include "controls/captions/CustomFields.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "foundation/user/User.h"
#include "platform/forms/PageControl.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QCloseEvent>
#include <QTest>
#include <QVBoxLayout>

namespace
{
class SmallScreens : public AgencyTest
{
};

TEST_F(SmallScreens, AlertsNameTheEmployee)
{
    const QStringList someone =
        db1->GetArrayString("SELECT TOP 1 EMPLOYEE_ID, First_Name, Last_Name FROM EmployeeMaster ORDER BY EMPLOYEE_ID");
    const auto hook = std::exchange(MessageBoxHook, {});
    WhenModal([&](TForm &box) {
        EXPECT_EQ(TextOf(&box, "msg"),
                  "Employee Alert: \n" + someone[1] + " " + someone[2] + ": Call the office first.");
        SavePicture(&box, "alert");
        Press(Qt::Key_Return);
    });
    EmployeeAlert(someone[0], "Call the office first.");
    MessageBoxHook = hook;
}

TEST_F(SmallScreens, ErrorsAreDescribedByTheUser)
{
    WhenModal([&](TForm &dialog) {
        Type(&dialog, "Memo1", "Saved an order twice.");
        SavePicture(&dialog, "errordescription");
        EXPECT_EQ(LayoutFaults(&dialog), u"");
        Click(&dialog, "Button1");
    });
    EXPECT_EQ(AskErrorDescription(), QStringList{"Saved an order twice."});
}

TEST_F(SmallScreens, AWindowWaitsForTheCommandThatRunsInIt)
{
    auto *form = MakeForm<TForm>();
    form->Show();
    {
        StatusWindow status("Statistics", "Employees", 2);
        QCloseEvent close;
        QApplication::sendEvent(form, &close);
        status.Step();
        EXPECT_TRUE(form->Showing());
    }
    Serve();
    EXPECT_FALSE(form->Showing());
}

TEST_F(SmallScreens, TipsComeUntilTheUserHasEnough)
{
    qputenv("XDG_DATA_HOME", FFolder.path().toUtf8());
    User.ID = "NINA";
    ShowTips({"F2 looks up.", "F9 saves."});
    TForm *tips = OpenForms().back();
    const QString first = TextOf(tips, "TipLbl");
    SavePicture(tips, "tips");
    Click(tips, "NextBtn");
    EXPECT_NE(TextOf(tips, "TipLbl"), first);
    Click(tips, "StartupChk");
    Click(tips, "OkBtn");
    EXPECT_FALSE(ShowTipsAtStartup());
}

TEST_F(SmallScreens, ListsSortByTheKindOfTheirColumns)
{
    TJexSortedListView list;
    list.FillListView(
        "SELECT 'b' AS Name, 10 AS Hours, CAST('2/1/2026' AS datetime) AS Week UNION ALL SELECT 'A', 9, '10/1/2025' "
        "UNION ALL SELECT 'c', 100, '1/9/2026'",
        true, 0, "c");
    EXPECT_EQ(list.currentItem()->text(1), u"100");
    const auto column = [&](int number) {
        QStringList texts;
        for (int row = 0; row < list.topLevelItemCount(); ++row)
            texts << list.topLevelItem(row)->text(number);
        return texts.join(' ');
    };
    EXPECT_EQ(column(0), u"A b c");
    list.SetSortColumn(1);
    EXPECT_EQ(column(1), u"9 10 100");
    list.SetSortColumn(2);
    EXPECT_EQ(column(0), u"A c b");
    list.SetSortColumn(0);
    EXPECT_EQ(column(0), u"A b c");
    EXPECT_THROW(list.SetSortColumn(3), Exception);
}

TEST_F(SmallScreens, APageIsShownOnce)
{
    LoopbackServer server([](const QByteArray &request) { // as sites do with an address that people type
        if (!request.startsWith("GET /new/"))
            return LoopbackServer::Answer{.Status = 302, .Header = "Location: /new/page"};
        return LoopbackServer::Answer{.Body = "<h1>Holidays</h1><script>bad()</script>", .ContentType = "text/html"};
    });
    TForm *page = ShowWebBrowserForm("Holidays", server.Address() + "/a%20handbook");
    ASSERT_TRUE(page);
    EXPECT_TRUE(QTest::qWaitFor([&] { return TextOf(page, "WebBrowser1").trimmed() == u"Holidays"; }));
    EXPECT_EQ(ShowWebBrowserForm("Holidays", server.Address() + "/A%20handbook"), page);
    EXPECT_NE(ShowWebBrowserForm("Other", server.Address() + "/b"), page);
}

TEST_F(SmallScreens, OnlyOneEvaluationIsPrintedAtATime)
{
    QStringList printed;
    Replace(DossierHooks::PrintDossier, [&](const DossierHooks::Request &request) { printed << request.FormName; });
    User.IsPrintDossier = false;
    EXPECT_FALSE(PrintDossier("frmEmpMaster", "1"));
    EXPECT_TRUE(TakeMessages().contains("Print Dossiers"));
    User.IsPrintDossier = true;
    PrintSingleTamsin(tmMerit, "A1");
    PrintSingleTamsin(tmMerit, "A2");
    EXPECT_EQ(TakeMessages(), u"Tamsins already being printed");
    EXPECT_EQ(printed, QStringList{"frmPrepareMeritEvaluation"});
}

// --- User-defined fields of a record screen ---

class TfrmBranch : public TBaseForm
{
public:
    TPageControl *pcMain = Own<TPageControl>("pcMain");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcMain, "Main");
    TJexxEdit *pdeName = Own<TJexxEdit>("pdeName");
    TfrmBranch() { SetScreenID("BR01"); }
    void Design() override
    {
        (new QVBoxLayout(Content()))->addWidget(pcMain);
        Page page(tsMain, "CFG_BranchProfile");
        page.Add(pdeName, "Name", "Branch_Name");
    }
    bool Save() { return PutFields(false, {{"BRANCH_ID", PrimaryID()}}, *this); }
};

TEST_F(SmallScreens, RecordScreensSaveTheirCustomFields)
{
    SaveCustomField(*db1, {.ComponentID = "BR01000010", .Type = pctEdit, .Column = ColLeft});
    const QString branch = db1->ExecuteCommand("SELECT TOP 1 BRANCH_ID FROM CFG_BranchProfile");
    const auto open = [&] {
        auto screen = MakeDialog<TfrmBranch>();
        screen->SetIDVariablesAndLockRow(branch, branch);
        return screen;
    };
    {
        auto screen = open();
        screen->pdeName->SetEditText("Renamed");
        screen->Find<TJexxEdit>("BR01000010")->SetEditText("Second floor");
        EXPECT_TRUE(screen->ChangesMade());
        EXPECT_TRUE(screen->Save());
        screen->Find<TJexxEdit>("BR01000010")->SetEditText("Third floor"); // this alone
        screen->Find<TJexPopupMenu>("adminmenu")->ItemByCaption("Edit Custom Fields")->trigger();
        CustomMode.Moved(*screen->Find<TJexxEdit>("BR01000010")); // all are made anew, with what was typed
        Serve();
        CustomMode = {};
        EXPECT_TRUE(screen->Save());
    }
    EXPECT_EQ(open()->Find<TJexxEdit>("BR01000010")->GetEditText(), u"Third floor");
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT Branch_Name FROM CFG_BranchProfile WHERE BRANCH_ID = ?", branch)),
              u"Renamed");
}

class TfrmFee : public TBaseForm
{
public:
    TJexNumEdit *Fee = Own<TJexNumEdit>("Fee");
    void Design() override
    {
        Page page(Content(), "GL_DEPARTMENT");
        page.Add(Fee, "Fee", "LateFees_Percent_1").Rounding(ToThousandths);
    }
};

TEST_F(SmallScreens, WhatHasNoRoomOrIsThereAlreadyIsRefusedInPlainWords)
{
    const QString department = db1->ExecuteCommand("SELECT TOP 1 department FROM GL_DEPARTMENT");
    const auto save = [&](int fee, bool isNew = false) {
        auto screen = MakeDialog<TfrmFee>();
        screen->Fee->SetValue(fee);
        return PutFields(isNew, {{"department", department}}, *screen);
    };
    const auto stored = [&] {
        return db1->ExecuteCommand(
            Sql("SELECT LateFees_Percent_1 FROM GL_DEPARTMENT WHERE department = ?", department));
    };
    EXPECT_TRUE(save(12));
    EXPECT_EQ(stored(), u"12.000");
    EXPECT_THROW(save(12'000'000), ESQLError);
    EXPECT_TRUE(TakeShown().contains(u"A number is too large for its field."));
    EXPECT_THROW(save(12, true), ESQLError);
    EXPECT_TRUE(TakeShown().startsWith(u"This is already there."));
    EXPECT_EQ(stored(), u"12.000");
    EXPECT_EQ(db1->ExecuteCommand("SELECT SESSIONPROPERTY('ARITHABORT')"), u"0");
}
} // namespace
