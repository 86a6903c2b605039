// What leaves the agency: e-mails and text messages, letters, and the templates they begin with.
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/EmailItem.h"
#include "history/Letter.h"
#include "platform/system/WordProcessor.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/HistoryAttachment.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QProcess>
#include <QTemporaryDir>

namespace
{
class Letters : public AgencyTest
{
protected:
    Letters()
    {
        Replace(MailHook, [this](const TMail &mail, bool) {
            if (mail.To.contains("gone@example.com")) {
                FKeptMeanwhile = int(History("InternetSMTPSubject = 'It''s time'").size()) / 3;
                throw EMail("unknown");
            }
            FMails << mail.To.join(',') + ": " + mail.Subject + ": " + mail.Body;
        });
    }
    ~Letters() override { User = {}; }
    void Compose(const QString &keys, const QString &contexts, const QStringList &more,
                 const std::function<void(TfrmEmailItem &)> &work)
    {
        WhenModal([=](TForm &form) {
            auto &composer = dynamic_cast<TfrmEmailItem &>(form);
            work(composer);
            composer.bSaveClick();
            if (composer.ModalResult() == mrNone)
                composer.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadMultipleEmailCandidateForm, {.Key = keys, .Context = contexts, .More = more});
    }
    static QStringList History(const char *where)
    {
        return db1->GetNColumnsToList(
            QString("SELECT Event_Method, Comment, ISNULL(AttachType, '') FROM History WHERE %1 ORDER BY History_ID")
                .arg(where));
    }
    QStringList FMails;
    int FKeptMeanwhile = 0;
};
} // namespace

TEST_F(Letters, EachGetsAnOwnMailAndHistoryKeepsWhatWasSent)
{
    QTemporaryDir folder;
    QFile file(folder.filePath("offer.txt"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("offer");
    file.close();
    const QString contact = db1->ExecuteCommand("SELECT MIN(Contact_ID) FROM ContactMaster");
    db1->ExecuteCommand(Sql("UPDATE ContactMaster SET First_Name = 'Iris' WHERE Contact_ID = ?", contact));
    db1->ExecuteCommand(
        "UPDATE EmployeePRMaster SET SocialSecurityNumber = '123456789' WHERE Employee_ID = '00000004'");
    db1->ExecuteCommand(
        "UPDATE EmployeeMaster SET NickName = CASE Employee_ID WHEN '00000004' THEN '$$$EmployeeLastName$$$' "
        "END, First_Name = 'Ray' WHERE Employee_ID IN ('00000004', '00000006')");

    Answer(mrOk);
    Answer(mrNo); // closes without the one that was refused
    Compose("00000004,00000005,00000006," + contact, "EM,EM,EM,CT",
            {"EMAIL", "ray@example.com", "", "gone@example.com", "iris@example.com"}, [&](TfrmEmailItem &composer) {
                SavePicture(&composer, "message-to-many");
                EXPECT_EQ(LayoutFaults(&composer), "");
                EXPECT_EQ(composer.Caption(), "Email All Selected - 3 Total");
                composer.notesubject->SetEditText("It's time");
                composer.noteBody->SetMemoText("Don't be late");
                composer.cbAddToHistory->SetChecked(true);
                composer.pdcbEvent->SelectCode("FU");
                composer.SetAttachment(folder.filePath("offer.txt"), false);
            });
    EXPECT_EQ(FMails,
              (QStringList{"ray@example.com: It's time: Don't be late", "iris@example.com: It's time: Don't be late"}));
    EXPECT_EQ(History("InternetSMTPSubject = 'It''s time'"),
              (QStringList{"E", "Don't be late", "offer.txt", "E", "Don't be late", "offer.txt"}));
    EXPECT_TRUE(TakeMessages().contains("gone@example.com: unknown"));
    EXPECT_EQ(FKeptMeanwhile, 1) << "an interrupted run would write to the first one again";

    // A value that is missing is named before anything leaves, and left out if the user wants it.
    FMails.clear();
    Answer(mrYes);
    Compose("00000004,00000006,00000004", "EM", {"EMAIL", "ray@example.com", "b@example.com", "ray@example.com"},
            [](TfrmEmailItem &composer) { // who stands in two rows of a list gets one
                composer.noteBody->SetMemoText("$$$EmployeeFirstName$$$ $$$EmployeeNickName$$$ "
                                               "$$$EmployeeSSN$$$$$$EmployeSSN$$$$$$EmployeeInternetPIN$$$");
                composer.cbAddToHistory->SetChecked(false);
            });
    ASSERT_EQ(FMails.size(), 2);
    EXPECT_EQ(FMails[0], "ray@example.com: : Ray $$$EmployeeLastName$$$ XXX-XX-6789");
    EXPECT_TRUE(FMails[1].startsWith("b@example.com: : Ray  XXX-XX-"));
    const QString named = TakeMessages();
    EXPECT_TRUE(named.contains("no value for Employee NickName") && named.contains("$$$EmployeSSN$$$ is no field"));
    EXPECT_TRUE(named.contains("Internet PINs are not sent") &&
                !named.contains("no value for Employee Master Internet"));
}

TEST_F(Letters, TextMessageKeepsItsLength)
{
    db1->ExecuteCommand(
        "UPDATE JexSysConfig SET ValueString = '20' WHERE ConfigKey = 'Korvel\\SMS\\MaximumMessageLength'");
    const auto send = [this](const char *text) {
        FMails.clear();
        Compose("00000004", "EM", {"SMS", "5035550100@text.example.com"}, [text](TfrmEmailItem &composer) {
            SavePicture(&composer, "text-message");
            composer.noteBody->SetMemoText(text);
            composer.cbAddToHistory->SetChecked(true);
            composer.pdcbEvent->SelectCode("FU");
        });
        return FMails.size();
    };
    Answer(mrOk);
    Answer(mrNo);
    EXPECT_EQ(send("$$$EmployeeFirstName$$$, can you come tomorrow?"), 0);
    EXPECT_EQ(send("Hi $$$EmployeeFirstName$$$"), 1); // the filled text counts
    EXPECT_EQ(send("Tomorrow at 8"), 1);
    EXPECT_EQ(History("Event_Method = 'S' AND Comment LIKE 'Tomorrow%'"), (QStringList{"S", "Tomorrow at 8", ""}));
}

TEST_F(Letters, ArePrintedInOneRunAndKept)
{
    // The printer is a program that keeps what it is given.
    QTemporaryDir folder;
    QFile printer(folder.filePath("lp"));
    ASSERT_TRUE(printer.open(QFile::WriteOnly));
    printer.write("#!/bin/sh\nwhile [ \"$1\" != -- ]; do shift; done; shift\ncp \"$@\" \"${0%/*}\"\n");
    printer.close();
    printer.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    const QByteArray path = qgetenv("PATH");
    qputenv("PATH", folder.path().toUtf8() + ':' + path);

    db1->ExecuteCommand("UPDATE EmployeeMaster "
                        "SET First_Name = 'Zoë & \\n', Address1 = '1 Main St', City = 'Salem', StateCode = 'OR', "
                        "PostalCode = '97301' WHERE Employee_ID IN ('00000004', '00000005')");
    const auto print = [this](const char *keys) {
        WhenModal([this](TForm &form) {
            auto &letter = dynamic_cast<TfrmLetter &>(form);
            SavePicture(&letter, "letter");
            EXPECT_EQ(LayoutFaults(&letter), "");
            EXPECT_TRUE(letter.lbxTemplates->findItems("Assignment Merit", Qt::MatchExactly).isEmpty());
            EXPECT_EQ(letter.lbxTemplates->currentItem()->text(), "Reminder"); // the first for employees
            letter.lbxTemplates->setCurrentItem(letter.lbxTemplates->findItems("Welcome", Qt::MatchExactly).value(0));
            letter.bSaveClick();
            if (letter.ModalResult() == mrNone)
                letter.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadTemplateLetter, {.Key = keys, .Context = "EMPLOYEE"});
    };
    print("00000004,00000005");
    EXPECT_EQ(TakeMessages(), "");
    QProcess reader;
    reader.start("pdftotext", {"-layout", folder.filePath("Welcome 00000005.pdf"), "-"});
    reader.waitForFinished();
    const QString text = QString::fromUtf8(reader.readAllStandardOutput());
    EXPECT_TRUE(text.contains("Dear Zoë & \\n,") && text.contains("Salem, OR 97301")) << text.toStdString();
    EXPECT_FALSE(text.contains("$$$"));
    EXPECT_EQ(History("Comment LIKE 'Letter: Welcome'"), (QStringList{"W", "Letter: Welcome", "Welcome 00000004.rtf",
                                                                      "W", "Letter: Welcome", "Welcome 00000005.rtf"}));

    // A placement has its invoice among its letters; nobody else has.
    for (const auto &[order, isPlacement] : {std::pair("00000091", true), {"00000076", false}}) {
        WhenModal([isPlacement](TForm &form) {
            auto &letter = dynamic_cast<TfrmLetter &>(form);
            EXPECT_EQ(letter.lbxTemplates->item(0)->text() == "Invoice for a Placement", isPlacement);
            EXPECT_EQ(letter.lbxTemplates->findItems("Invoice", Qt::MatchContains).size(), isPlacement);
            EXPECT_EQ(letter.lbxTemplates->currentItem()->text(), // no hourly rate for a career order
                      isPlacement ? "Confirmation of a Career Order" : "Confirmation of an Order");
            letter.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadTemplateLetter, {.Key = order, .Context = "ORDER"});
    }

    WhenModal([](TForm &form) {
        auto &letter = dynamic_cast<TfrmLetter &>(form);
        EXPECT_EQ(letter.lbxTemplates->currentItem()->text(), "Resumes for a Customer"); // none for employees
        letter.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadTemplateLetter, {.Key = "00000002", .Context = "CUSTOMER"});

    // "Dear ," never leaves the house.
    QFile::remove(folder.filePath("Welcome.pdf"));
    db1->ExecuteCommand("UPDATE EmployeeMaster SET City = NULL WHERE Employee_ID IN ('00000004', '00000005')");
    print("00000004,00000005");
    EXPECT_TRUE(TakeMessages().contains("\nAll 2 letters: Employee Mailing Address\n"));
    EXPECT_FALSE(QFile::exists(folder.filePath("Welcome.pdf")));

    // The others needn't wait for somebody's address.
    QFile::remove(folder.filePath("Welcome 00000005.pdf"));
    db1->ExecuteCommand("UPDATE EmployeeMaster SET City = 'Salem' WHERE Employee_ID = '00000005' "
                        "UPDATE EmployeeMaster SET First_Name = 'Rachel' WHERE Employee_ID = '00000004'");
    Answer(mrYes);
    print("00000004,00000005");
    EXPECT_TRUE(TakeMessages().endsWith("\nRachel Prescott: Employee Mailing Address\n\nPrint the other letter?"));
    EXPECT_TRUE(QFile::exists(folder.filePath("Welcome 00000005.pdf")));
    EXPECT_EQ(History("Comment LIKE 'Letter: Welcome'").size(), 9);
    qputenv("PATH", path);
}

// Whoever keeps the picture would learn when and from where letters are written, and of what is in them.
TEST_F(Letters, FetchNoPictures)
{
    LoopbackServer server([](const QByteArray &) { return LoopbackServer::Answer{}; });
    const QTemporaryDir folder;
    QFile file(folder.filePath("letter.fodt"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(QString(R"(<?xml version="1.0"?>
<office:document xmlns:office="urn:oasis:names:tc:opendocument:xmlns:office:1.0"
  xmlns:text="urn:oasis:names:tc:opendocument:xmlns:text:1.0"
  xmlns:draw="urn:oasis:names:tc:opendocument:xmlns:drawing:1.0"
  xmlns:svg="urn:oasis:names:tc:opendocument:xmlns:svg-compatible:1.0" xmlns:xlink="http://www.w3.org/1999/xlink"
  office:version="1.2" office:mimetype="application/vnd.oasis.opendocument.text"><office:body><office:text><text:p>Dear
<draw:frame text:anchor-type="as-char" svg:width="2cm" svg:height="2cm"><draw:image xlink:href="%1/seen.png"/></draw:frame>
</text:p></office:text></office:body></office:document>)")
                   .arg(server.Address())
                   .toUtf8());
    file.close();
    std::vector<TLetter> letters(1);
    letters[0].Template = file.fileName();
    letters[0].Appended = {file.fileName()};
    letters[0].Files = {folder.filePath("letter.pdf")};
    WriteLetters(letters);
    EXPECT_TRUE(QFile::exists(folder.filePath("letter.pdf")));
    EXPECT_EQ(server.Requests(), 0);
}
