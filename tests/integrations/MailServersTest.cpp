// The user's own servers: people go into the address book, résumés come out of the mailbox.
#include "desktop/workstation/Workstation.h"
#include "employees/Hooks.h"
#include "platform/net/MailFolders.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QFile>
#include <QListWidget>
#include <QThreadPool>
#include <QTreeWidget>
#include <QtNetwork/QTcpServer>
#include <QtNetwork/QTcpSocket>
#include <condition_variable>

namespace
{
class MailServers : public AgencyTest
{
protected:
    MailServers() { Replace(WorkStation, {}); }
    static void Settle() // what runs beside the windows
    {
        QThreadPool::globalInstance()->waitForDone();
        Serve();
    }
};

// Answers a mailbox's commands as a server does: one folder, one message with an attachment.
class Mailbox
{
public:
    explicit Mailbox(QByteArray message) : FMessage(std::move(message))
    {
        std::unique_lock lock(FMutex);
        FThread = std::thread([this] { Serve(); });
        FReady.wait(lock, [this] { return FPort > 0; });
    }
    ~Mailbox()
    {
        FEnd = true;
        FThread.join();
    }
    QString Address() const { return QStringLiteral("imap://127.0.0.1:%1").arg(FPort); }
    QByteArrayList Commands; // read once the server is gone, or idle

private:
    void Serve()
    {
        QTcpServer server;
        server.listen(QHostAddress::LocalHost);
        {
            const std::lock_guard lock(FMutex);
            FPort = server.serverPort();
        }
        FReady.notify_all();
        while (!FEnd)
            if (server.waitForNewConnection(50))
                Talk(*server.nextPendingConnection());
    }
    void Talk(QTcpSocket &client)
    {
        client.write("* OK ready\r\n");
        while (client.canReadLine() || client.waitForReadyRead(5000)) {
            const QByteArray line = client.readLine().trimmed(), tag = line.split(' ')[0],
                             command = line.mid(tag.size() + 1);
            Commands << command;
            if (command.startsWith("LIST"))
                client.write(
                    "* LIST (\\HasNoChildren) \"/\" INBOX\r\n* LIST () \"/\" \"INBOX/Bewerber f&APw-r M&AOQ-rz\"\r\n");
            else if (command.startsWith("STATUS"))
                client.write("* STATUS INBOX (MESSAGES 1)\r\n");
            else if (command.startsWith("UID SEARCH"))
                client.write("* SEARCH 7\r\n");
            else if (command.startsWith("UID FETCH")) {
                const QByteArray part =
                    command.contains("HEADER") ? FMessage.left(FMessage.indexOf("\r\n\r\n") + 4) : FMessage;
                client.write("* 1 FETCH (UID 7 INTERNALDATE \" 3-Mar-2026 08:15:00 -0600\" BODY[] {" +
                             QByteArray::number(part.size()) + "}\r\n" + part + ")\r\n");
            }
            const bool refused = command.startsWith("LOGIN") && !command.contains("\"Own \\\"w0rd\"");
            client.write(tag + (refused ? " NO wrong password\r\n" : " OK done\r\n"));
            client.waitForBytesWritten(1000);
            if (command == "LOGOUT" || refused)
                break;
        }
        client.disconnectFromHost();
    }
    const QByteArray FMessage;
    std::thread FThread;
    std::mutex FMutex;
    std::condition_variable FReady;
    std::atomic<int> FPort = 0;
    std::atomic<bool> FEnd = false;
};
} // namespace

TEST_F(MailServers, AnExportedPersonStaysOneEntry)
{
    std::map<QByteArray, QByteArray> book;
    LoopbackServer server([&](const QByteArray &request) {
        const QByteArray name = request.split(' ')[1];
        const auto stored = book.find(name);
        if (request.startsWith("GET"))
            return stored == book.end() ? LoopbackServer::Answer{"", 404} : LoopbackServer::Answer{stored->second};
        if (request.contains("If-None-Match: *") != (stored == book.end()))
            return LoopbackServer::Answer{"", 412};
        book[name] = request.mid(request.indexOf("\r\n\r\n") + 4);
        return LoopbackServer::Answer{"", 201};
    });
    WorkStation.ContactsAddress = server.Address() + "/ruth/people";
    const auto send = [&] {
        OpenScreen(TLoader::AddOrUpdateEmployeeFolderItem, {.Key = "00000001"});
        Settle();
        EXPECT_EQ(TakeMessages(), "");
    };
    send();
    QByteArray &entry = book["/ruth/people/korvel-E-00000001.vcf"];
    EXPECT_TRUE(entry.contains("X-CUSTOMERID:[Korvel-E:00000001]\r\nFN:Danielle Yamada\r\n")) << entry.constData();
    // The user has added two numbers and a middle name, with a program that writes its lines in its own way.
    entry.replace("END:VCARD", "TEL;TYPE=CELL:555\r\nTEL;TYPE=WORK:556\r\nEND:VCARD")
        .replace("TEL;TYPE=WORK,VOICE", "item1.TEL;type=WORK;type=VOICE;type=pref")
        .replace("EMAIL;TYPE=INTERNET", "EMAIL;PREF=1")
        .replace("N:Yamada;Danielle;;", "N:Yamada;Danielle;Ann\\; Marie;");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET Last_Name = 'Yamada; Cole', InternetSMTPEmail = NULL "
                        "WHERE Employee_ID = '00000001'");
    EXPECT_TRUE(entry.contains("EMAIL"));
    send();
    EXPECT_EQ(book.size(), 1U);
    EXPECT_TRUE(entry.contains("FN:Danielle Yamada\\; Cole\r\n") && entry.contains("TEL;TYPE=CELL:555") &&
                entry.contains("\r\nN:Yamada\\; Cole;Danielle;Ann\\; Marie;") && !entry.contains("EMAIL"))
        << entry.constData();
    EXPECT_EQ(entry.count("TEL;TYPE=WORK") + entry.count("TEL;type=WORK"), 2) << entry.constData();
    EXPECT_TRUE(entry.contains("TEL;TYPE=WORK:556\r\n"));
    entry.replace("END:VCARD", "EMAIL:own@mail.example\r\nEND:VCARD"); // Korvel has none
    send();
    EXPECT_TRUE(entry.contains("EMAIL:own@mail.example\r\n"));
    entry.replace("[Korvel-E:00000001]", "mine");
    send();
    EXPECT_EQ(book.size(), 2U); // the user's own entry is left alone

    OpenScreen(TLoader::AddOrUpdateContactFolderItem, {.Key = "00000001"});
    Settle();
    EXPECT_TRUE(book["/ruth/people/korvel-C-00000001.vcf"].contains("ORG:"));
}

TEST_F(MailServers, AnAttachmentBecomesTheDocumentOfAnImport)
{
    const QByteArray message =
        "From: =?utf-8?q?J=C3=BCrgen_M=C3=A4rz?= <jm@mail.example>\r\nSubject: My resume\r\n"
        "Content-Type: multipart/mixed; boundary=b\r\n\r\n--b\r\nContent-Type: text/plain\r\n\r\n"
        "Please find my resume.\r\n--b\r\nContent-Type: text/plain\r\nContent-Disposition: "
        "attachment; filename=\"../../resume.txt\"\r\nContent-Transfer-Encoding: base64\r\n\r\n" +
        QByteArray("Welder").toBase64() + "\r\n--b--\r\n";
    Mailbox server(message);
    EXPECT_EQ(EmployeeHooks::ChooseResumeFromMail(), "");
    EXPECT_TRUE(TakeMessages().startsWith("Your mailbox is not set up yet."));

    WorkStation.MailFoldersAddress = server.Address();
    WorkStation.MailLogin = "ruth";
    WorkStation.MailPassword = "Own \"w0rd";
    WhenModal([&](TForm &picker) {
        auto *messages = picker.Find<QTreeWidget>("lvEmails");
        ASSERT_EQ(messages->topLevelItemCount(), 1);
        EXPECT_EQ(messages->topLevelItem(0)->text(0), "Jürgen März");
        EXPECT_EQ(messages->topLevelItem(0)->text(2), "2026/03/03 08:15:00");
        EXPECT_EQ(picker.Find<QTreeWidget>("tvFolders")->topLevelItem(0)->child(0)->text(0), "Bewerber für März [1]");
        messages->setCurrentItem(messages->topLevelItem(0));
        Serve();
        EXPECT_TRUE(TextOf(&picker, "memoItem").startsWith("Please find"));
        SavePicture(&picker, "MailPicker");
        EXPECT_EQ(LayoutFaults(&picker), "");
        Click(&picker, "btnFile");
    });
    const QString picked = EmployeeHooks::ChooseResumeFromMail();
    EXPECT_TRUE(picked.endsWith("/mail/_.._resume.txt")) << picked.toStdString();
    QFile file(picked);
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(file.readAll(), "Welder");
    for (const QByteArray &command : server.Commands) // what isn't read yet stays unread
        EXPECT_FALSE(command.startsWith("SELECT") || (command.contains("BODY[") && !command.contains("PEEK")));

    WorkStation.MailPassword = "guess";
    WhenModal([](TForm &picker) { picker.Close(); });
    EmployeeHooks::ChooseResumeFromMail();
    EXPECT_EQ(TakeMessages(), "The mail server 127.0.0.1 could not be read: NO wrong password");
}
