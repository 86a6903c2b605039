#include "customers/ContEvents.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/OpenUrl.h"
#include "screens/bases/ListForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/ScreenSequence.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/HistoryAttachment.h"
#include "support/AgencyTest.h"

#include <QPlainTextEdit>
#include <QTimer>

namespace
{
class ContEvents : public AgencyTest
{
protected:
    static QString Events()
    {
        return db1
            ->GetOneColumn("SELECT RTRIM(Event_ID) + '=' + CONVERT(varchar, Unit_Count) FROM ContactEventDetail "
                           "WHERE Contact_ID = '00000001' ORDER BY Event_ID",
                           1)
            .join(' ');
    }
};
} // namespace

// Two events may be called alike: their ids tell them apart.
TEST_F(ContEvents, AContactTakesPartInTheChosenOne)
{
    db1->ExecuteCommand("DELETE FROM ContactEventDetail");
    db1->ExecuteCommand("DELETE FROM ContactEventMaster");
    for (const char *id : {"BREAK1", "BREAK2"})
        db1->ExecuteCommand(
            Sql("INSERT INTO ContactEventMaster (Event_ID, Description, Frequency) SELECT ?, 'Breakfast', MIN(Code) "
                "FROM IO_EventFrequency",
                id));
    const auto open = [this](auto work) {
        WhenModal([work](TForm &form) { work(dynamic_cast<TfrmContEventDetail &>(form)); });
        OpenScreen(TLoader::LoadContactEventDetailForm, {.Key = "00000001"});
        Serve();
    };
    QString chosen;
    open([&chosen](TfrmContEventDetail &form) {
        EXPECT_EQ(form.lbAvailable->count(), 2);
        SavePicture(&form, "contact-events");
        EXPECT_EQ(LayoutFaults(&form), "");
        form.lbAvailable->setCurrentRow(1);
        chosen = form.lblEvent->text().section(' ', 2, 2);
        DoubleClickAt(form.lbAvailable->viewport(),
                      form.lbAvailable->visualItemRect(form.lbAvailable->currentItem()).center());
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(chosen.startsWith("BREAK"));
    EXPECT_EQ(Events(), chosen + "=1");
    open([](TfrmContEventDetail &form) {
        DoubleClickAt(form.lbSelected->viewport(), form.lbSelected->visualItemRect(form.lbSelected->item(0)).center());
        Press(Qt::Key_F9);
    });
    EXPECT_EQ(Events(), "");
}

TEST_F(ContEvents, TellsTheLatestSalesCalls)
{
    const QString contact =
        db1->ExecuteCommand("SELECT TOP 1 Contact_ID FROM History WHERE SalesClassification IS NOT NULL");
    db1->ExecuteCommand(Sql("EXECUTE HISTORY_INSERT @EventCode = 'CR', @SalesClassification = 'C', "
                            "@InternetSMTPSubject = 'Spring rates', @ContactKey = ?",
                            contact));
    WhenModal([](TForm &form) {
        const auto *calls = dynamic_cast<TfrmContactRecentDates &>(form).gridDates;
        EXPECT_GT(calls->RowCount(), 2);
        EXPECT_EQ(calls->Cell(3, 1).trimmed(), "Spring rates");
        SavePicture(&form, "recent-contacts");
        Press(Qt::Key_Escape);
    });
    OpenScreen(TLoader::GetRecentContactInfo, {.Key = contact});
}

TEST_F(ContEvents, ACallReportCarriesAFile)
{
    const QStringList report = db1->GetArrayString("SELECT TOP 1 History_ID, Contact_ID FROM History "
                                                   "WHERE SalesClassification IS NOT NULL AND Contact_ID IS NOT NULL");
    const QString name = FFolder.filePath("offer.txt"), copy = FFolder.filePath("copy.txt");
    QFile file(name);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("Dear Ms. O'Hara");
    file.close();
    StoreAttachment(report[0], name, false, *db1);
    FetchAttachment(report[0], copy, *db1);
    QFile read(copy);
    ASSERT_TRUE(read.open(QFile::ReadOnly));
    EXPECT_EQ(read.readAll(), "Dear Ms. O'Hara");

    User.IsHistoryDelete = true;
    const auto run = [&](const char *command) {
        auto *list = Open<TListForm>(TLoader::LoadContactCallReportList, {.Key = report[1]});
        ASSERT_TRUE(list && list->viewGridSQL->SelectRow({"Call ID"}, {report[0]}));
        list->mnuMain->OnOpen(*list->mnuMain->OptionsMenu());
        ASSERT_TRUE(list->popCommands->ItemByCaption(command));
        QTimer::singleShot(0, list, [list] { list->Close(); });
        list->popCommands->ItemByCaption(command)->trigger();
        Serve();
        EXPECT_FALSE(g_wq.FindForm<TListForm>());
    };
    Replace(OpenUrlHook, [](const QUrl &) { return true; });
    run("View Attachment"); // by a program that lets go of it at once: the list doesn't wait for it for ever
    Answer(mrYes);
    run("Delete Attachment");
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT AttachType FROM History WHERE History_ID = ?", report[0])), "");
}

// What a colleague is editing can be read, and no way leads to a save.
TEST_F(ContEvents, AColleaguesLockIsKept)
{
    const auto colleague = Connect();
    colleague->ExecuteCommand(Sql("INSERT INTO CFG_Lock (Table_Name, Lock_Type, ID, Host_ID, User_ID, Lock_DateTime) "
                                  "VALUES (?, 'R', '00000001', ?, 'OWEN', GETDATE())",
                                  ScreenInfo.GetFormName("CT04"), colleague->GetHostID()));
    const QString before = Events();
    WhenModal([this](TForm &form) {
        EXPECT_TRUE(TakeMessages().contains("is in use by OWEN"));
        auto &events = dynamic_cast<TfrmContEventDetail &>(form);
        EXPECT_FALSE(events.mnuMain->SaveMenu()->Enabled());
        events.lbAvailable->setCurrentRow(0);
        DoubleClickAt(events.lbAvailable->viewport(),
                      events.lbAvailable->visualItemRect(events.lbAvailable->currentItem()).center());
        events.bSaveClick();
        EXPECT_TRUE(TakeMessages().contains("Someone else is editing this record"));
        Press(Qt::Key_Escape);
    });
    OpenScreen(TLoader::LoadContactEventDetailForm, {.Key = "00000001"});
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Events(), before);
}
