// The lists of what has happened with a record, and quick notes.
#include "history/HistoryView.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/QuickNotes.h"
#include "history/history.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QLabel>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QTextBrowser>

namespace
{
constexpr char Employee[] = "00000004";

class HistoryLists : public AgencyTest
{
protected:
    template <class T> static T *Opened(const QString &caption = {})
    {
        Serve();
        return g_wq.FindForm<T>(caption);
    }
};
} // namespace

TEST_F(HistoryLists, ViewShowsTheEntriesAndAllAboutOne)
{
    LoadHistoryView("EM", Employee);
    auto *view = Opened<TfrmHistoryView>();
    ASSERT_TRUE(view);
    const int all = view->viewGridSQL->GetRowCount();
    ASSERT_GT(all, 3);
    EXPECT_TRUE(view->Caption().startsWith("History View - Rachel"));
    view->viewGridSQL->SelectRow({"History ID"}, {"00000001"});
    EXPECT_TRUE(view->memDetails->toPlainText().contains("Arrived on time"));
    EXPECT_TRUE(view->memDetails->toPlainText().contains("[AC] Arrival check"));
    SavePicture(view, "history-view");
    EXPECT_EQ(LayoutFaults(view), "");

    LoadAuditTrailForm("EM", Employee, {.Created = "1/5/2026", .Modified = "", .CreatedBy = "RUTH"});
    auto *audit = Opened<TBaseViewGridForm>("View Audit Trail");
    const int changes = audit->viewGridSQL->GetRowCount();
    db1->ExecuteCommand(Sql("UPDATE History SET Employee_ID = ? WHERE History_ID = '00000010' "
                            "UPDATE EmployeeMaster SET NickName = 'Rae' WHERE EMPLOYEE_ID = ?",
                            Employee, Employee));
    LoadHistoryView("EM", Employee); // the open ones come forward, with what has happened since
    EXPECT_EQ(view->viewGridSQL->GetRowCount(), all + 1);
    LoadAuditTrailForm("EM", Employee, {.Created = "1/5/2026", .Modified = "1/1/2027", .CreatedBy = "RUTH"});
    EXPECT_EQ(audit->viewGridSQL->GetRowCount(), changes + 1);
    EXPECT_TRUE(audit->Find<QLabel>("lblCreated")->text().contains("modified on 1/1/2027"));
    EXPECT_EQ(g_wq.Forms().size(), 2u);

    Click(view->rbResumes);
    EXPECT_LT(view->viewGridSQL->GetRowCount(), all);
}

TEST_F(HistoryLists, WhatHasChangedSinceIsTold)
{
    const auto contact = [](int place) {
        return db1->GetArrayString(
            Sql("SELECT Contact_ID, RTRIM(First_Name) + ' ' + RTRIM(Last_Name) FROM ContactMaster "
                "ORDER BY Contact_ID OFFSET ? ROWS FETCH NEXT 1 ROWS ONLY",
                place));
    };
    const QStringList former = contact(0), present = contact(1);
    const auto setCaller = [](const QString &key) {
        db1->ExecuteCommand(Sql("UPDATE OrderMaster SET TakenContactKey = ? WHERE Order_ID = '00000046'", key));
    };
    setCaller(former[0]);
    db1->ExecuteCommand("DELETE RecordChange "
                        "UPDATE History SET Order_ID = '00000046', IsSMTPOrderTaken = 1, Employee_ID = '00000004', "
                        "CreateDateTime = GETDATE() - 1 WHERE History_ID = '00000001'");
    setCaller(present[0]);
    EXPECT_TRUE(HistoryDetails("00000001").contains(former[1])) << "he got the message";

    const auto audited = [] {
        return db1->GetArrayString("SELECT TOP 1 OldValue, NewValue FROM RecordChange "
                                   "WHERE RecordKey = '00000004' AND Field LIKE 'History%' ORDER BY ChangeKey DESC");
    };
    db1->ExecuteCommand("UPDATE History SET InternetSMTPSubject = NULL, Comment = '18 dollars' "
                        "WHERE History_ID = '00000001' "
                        "UPDATE History SET Comment = '81 dollars' WHERE History_ID = '00000001'");
    EXPECT_EQ(audited(), (QStringList{"18 dollars", "81 dollars"}));
    db1->ExecuteDeleteCommand("DELETE FROM History WHERE History_ID = '00000001'");
    EXPECT_EQ(audited(), (QStringList{"81 dollars", "(deleted)"}));
    db1->ExecuteCommand("UPDATE History SET Division_ID = '00000001' WHERE Employee_ID = '00000004' "
                        "EXEC SHARED_LEAVE @employee = '00000004'");
    EXPECT_EQ(db1->ExecuteCommand(
                  "SELECT COUNT(*) FROM RecordChange WHERE Field LIKE 'History%' AND Context IN ('EM', 'DV', 'CM')"),
              "0")
        << "who is deleted takes along what was said about him";
}

TEST_F(HistoryLists, AWorksiteHasTheHistoryOfItsDivision)
{
    ASSERT_TRUE(OpenScreen(TLoader::LoadWorkSiteMasterForm, {.Key = "00000047"}));
    Serve();
    Press(Qt::Key_F6);
    const auto *view = Opened<TfrmHistoryView>();
    ASSERT_TRUE(view);
    EXPECT_TRUE(view->Shows("DV", "00000047"));
}

TEST_F(HistoryLists, EntriesOnPayAreForThoseWhoMaySeeThem)
{
    db1->ExecuteCommand(
        "UPDATE History SET IsPayrollRelated = 1, InternetSMTPSubject = 'Last pay' WHERE History_ID = '00000001'");
    User.IsPayrollEdit = true;
    EXPECT_TRUE(HistoryDetails("00000001").contains("Last pay"));
    User.IsPayrollEdit = false;
    EXPECT_TRUE(HistoryDetails("00000001").isEmpty());

    const auto listed = [] {
        return db1->GetRows(Sql("EXECUTE GRID_vwHistoryEmployee '17', ?", Employee)).value(0).value(4);
    };
    for (const char *right : {"1", "0"}) {
        db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET IsPayrollEdit = ? WHERE User_ID = 'SA'", right));
        EXPECT_EQ(listed(), *right == '1' ? "Last pay" : "");
    }
}

TEST_F(HistoryLists, QuickNoteIsStoredAsItWasTyped)
{
    LoadHistoryAddQuick("EM", Employee);
    auto *notes = Opened<TfrmHistoryAddQuickNote>();
    ASSERT_TRUE(notes);
    SavePicture(notes, "quick-notes");
    EXPECT_EQ(LayoutFaults(notes), "");
    notes->pdcbEvent->SelectCode("FU");
    notes->pdmComment->SetMemoText("Can't work on Fridays");
    Press(Qt::Key_Return, Qt::ControlModifier);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT Comment FROM History "
                                      "WHERE Event = 'FU' AND Employee_ID = ? AND Comment LIKE 'Can%'",
                                      Employee)),
              "Can't work on Fridays");
    LoadHistoryAddQuick("EM", Employee);
    EXPECT_TRUE(Opened<TfrmHistoryAddQuickNote>()->memHistory->toPlainText().contains("Can't work on Fridays"));
    LoadHistoryView("EM", Employee);
    EXPECT_EQ(Opened<TfrmHistoryView>()->viewGridSQL->CellText("Comment"), "Can't work on Fridays"); // the latest
}

TEST_F(HistoryLists, QuickNoteOfAHiddenEventStaysUntilItsUserAgrees)
{
    db1->ExecuteCommand("DELETE FROM JexSysConfig WHERE ConfigKey = 'Korvel\\QuickHistory\\FilterList'");
    db1->ExecuteCommand(
        "INSERT INTO JexSysConfig (ConfigKey, ValueString) VALUES ('Korvel\\QuickHistory\\FilterList', 'RS/FU')");
    LoadHistoryAddQuick("EM", Employee);
    auto *notes = Opened<TfrmHistoryAddQuickNote>();
    notes->pdcbEvent->SelectCode("GC");
    Type(notes->pdmComment->Box(), "Moved to Salem");
    Answer(mrNo);
    Press(Qt::Key_F9);
    EXPECT_TRUE(notes->Showing());
    EXPECT_EQ(notes->pdmComment->GetMemoText(), "Moved to Salem");
    EXPECT_TRUE(TakeMessages().contains("Event GC isn't in the filter list."));
    Answer(mrCancel); // nor does Escape lose it
    Press(Qt::Key_Escape);
    EXPECT_EQ(notes->pdmComment->GetMemoText(), "Moved to Salem");
    EXPECT_TRUE(TakeMessages().contains("Changes have not been saved."));
}

TEST_F(HistoryLists, AStoredResumeIsChosenWithADoubleClick)
{
    QTemporaryDir folder;
    QFile resume(folder.filePath("Prescott.txt"));
    ASSERT_TRUE(resume.open(QFile::WriteOnly));
    resume.write("Rachel Prescott, data entry operator");
    resume.close();
    StoreAttachment(QString("00000001"), resume.fileName(), true, *db1);
    WhenModal([](TForm &form) {
        auto &view = dynamic_cast<TfrmHistoryView &>(form);
        ASSERT_TRUE(view.viewGridSQL->SelectRow({"History ID"}, {"00000001"}));
        view.mnuSelectClick();
    });
    QByteArray read;
    ChooseResumeFromHistory(Employee, [&](const QString &name) {
        QFile file(name);
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        read = file.readAll();
    });
    EXPECT_EQ(read, "Rachel Prescott, data entry operator");

    ASSERT_TRUE(resume.resize(300 << 20)); // a film would fill the memory
    EXPECT_THROW(StoreAttachment(QString("00000001"), resume.fileName(), false, *db1), Exception);
}
