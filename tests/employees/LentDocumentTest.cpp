// Several documents are open in another program while the user works on: every word arrives where it belongs.
#include "screens/shared/LentDocument.h"
#include "controls/grids/JexGridSQL.h"
#include "employees/master/EmpMaster.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/Messages.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/system/OpenUrl.h"
#include "platform/system/SaveFile.h"
#include "screens/shared/HistoryAttachment.h"
#include "support/AgencyTest.h"
#include "support/StandIn.h"

#include <QDir>
#include <QFileInfo>
#include <QProcess>

namespace
{
// The word processor is a program that shows its document until somebody writes in it and closes it.
class LentDocuments : public AgencyTest
{
protected:
    LentDocuments() { User.MSWordAccessOK = true; }

    TfrmEmpMaster *EditResume(const char *employee)
    {
        auto *master = Open<TfrmEmpMaster>(TLoader::LoadEmployeeMasterForm, {.Key = employee, .Context = "Main"});
        master->Resume.EditUsingWord();
        return master;
    }

    // What stands in the document now, and is read by Korvel.
    void Close(const QString &document, const QString &text)
    {
        const qsizetype open = TLentDocument::Written().size();
        SaveFile(FWordProcessor.Folder.filePath(document),
                 text.isEmpty() ? QByteArray() : "{\\rtf1 " + text.toUtf8() + '}');
        for (int i = 0; i < 1000 && TLentDocument::Written().size() == open; ++i)
            ProcessMessagesFor(10);
        EXPECT_EQ(TLentDocument::Written().size(), open - 1);
    }

    static QString TakeKept(const QString &told)
    {
        QFile kept(told.section("You find it in ", 1).trimmed());
        const QString text = kept.open(QFile::ReadOnly) ? kept.readAll() : told;
        kept.remove();
        return text;
    }

    static QStringList Folders() { return QFileInfo(AttachmentFolder()).dir().entryList({"attachment-*"}, QDir::Dirs); }

private:
    const StandIn FWordProcessor{{"lowriter", "soffice"}, R"(for file; do :; done
written="${0%/*}/${file##*/}"
until test -e "$written"; do sleep 0.02; done
cat "$written" > "$file"
)"};
};

constexpr char ResumeText[] = "SELECT Resume_Text FROM Resume WHERE Employee_ID = ?";
} // namespace

TEST_F(LentDocuments, AreStoredInAnyOrder)
{
    EditResume("00000006")->Close();
    auto *rachel = EditResume("00000004"), *lucia = EditResume("00000005");
    ASSERT_EQ(TLentDocument::Written().size(), 3);

    // The record can be saved and closed meanwhile.
    Type(lucia, "pdeNickName", "Lu");
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("EmployeeMaster.NickName", "00000005"), "Lu");
    Close("Resume of Lucia Grantham (00000005).rtf", "Speaks Polish");
    EXPECT_TRUE(Stored(Sql(ResumeText, "00000005")).contains("SPEAKS POLISH"));

    Close("Resume of Rachel Prescott (00000004).rtf", "Speaks Greek");
    EXPECT_FALSE(Stored(Sql(ResumeText, "00000004")).contains("GREEK")); // it is saved with the open record
    rachel->activateWindow();
    Serve();
    EXPECT_EQ(Save(), "");
    EXPECT_TRUE(Stored(Sql(ResumeText, "00000004")).contains("SPEAKS GREEK"));

    auto *carmen = EditResume("00000020");
    carmen->Resume.AllowChanges(false); // she was closed and opened anew, while a colleague has her
    Close("Resume of Carmen Yamada (00000020).rtf", "Speaks Danish");
    EXPECT_TRUE(Stored(Sql(ResumeText, "00000020")).contains("SPEAKS DANISH"));

    db1->ExecuteCommand("UPDATE Resume SET Resume_RTF = 'A colleague''s' WHERE Employee_ID = '00000006'");
    Close("Resume of Joanna Fairchild (00000006).rtf", "Speaks Dutch");
    EXPECT_EQ(Stored("SELECT Resume_RTF FROM Resume WHERE Employee_ID = '00000006'"), "A colleague's");
    EXPECT_TRUE(TakeKept(TakeMessages()).contains("Speaks Dutch"));
    EXPECT_EQ(Folders(), QStringList());
}

// As on a full disk.
TEST_F(LentDocuments, NothingIsStoredOfAFileThatWasLeftEmpty)
{
    EditResume("00000006")->Close();
    const QString before = Stored(Sql(ResumeText, "00000006"));
    ASSERT_FALSE(before.isEmpty());
    Close("Resume of Joanna Fairchild (00000006).rtf", "");
    EXPECT_EQ(Stored(Sql(ResumeText, "00000006")), before);
    EXPECT_TRUE(TakeMessages().contains("was empty when it was closed"));
    EXPECT_EQ(Folders(), QStringList());
}

// Some programs read the file and let it go: what they save is stored at once.
TEST_F(LentDocuments, AFileOfTheHistoryIsStoredAfterItsListWasClosed)
{
    QString file;
    QStringList opened;
    Replace(OpenUrlHook, [&](const QUrl &url) {
        opened << (file = url.toLocalFile());
        return true;
    });
    {
        TJexSmoothMenu menu;
        TJexGridSQL list(nullptr);
        THistoryFile of(list, "HT03", *menu.Add("Release", 1));
        of.View({"00000040", "Yamada.rtf", true});
        QProcess viewer;
        viewer.setStandardInputFile(file);
        viewer.start("sleep", {"60"});
        ProcessMessagesFor(1700);
        viewer.kill();
        viewer.waitForFinished();
        of.View({"00000040", "Yamada.rtf", true}); // nobody has seen yet that it was closed: it is the same one
        ProcessMessagesFor(700);
    }
    EXPECT_EQ(opened, QStringList({file, file}));
    ASSERT_TRUE(file.endsWith("/Yamada.rtf"));
    SaveFile(file, "Two pages more");
    ProcessMessagesFor(1200);
    const QString stored = QFileInfo(file).path() + "/.stored";
    FetchAttachment(QString("00000040"), stored, *db1);
    EXPECT_EQ(QFile(stored).size(), 14);
    EXPECT_TRUE(TLentDocument::Written().isEmpty());
    EXPECT_EQ(Folders(), QStringList());
}

TEST_F(LentDocuments, OfAProgramThatWasEndedAreTakenUp)
{
    const QString folder = QFileInfo(AttachmentFolder()).path() + "/attachment-left";
    QDir().mkpath(folder);
    SaveFile(folder + "/.lent", "999999999 0123");
    SaveFile(folder + "/Welcome.rtf", "Half a letter");
    TLentDocument::TakeUpAbandoned();
    EXPECT_EQ(TakeKept(TakeMessages()), "Half a letter");
    EXPECT_EQ(Folders(), QStringList());
}
