#include "platform/net/Mail.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/MailFolders.h"
#include "platform/system/OpenUrl.h"
#include "support/StandIn.h"

#include <QCoreApplication>
#include <QFile>
#include <QKeyEvent>
#include <QTemporaryDir>
#include <QWidget>
#include <arpa/inet.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace
{
// A port of this machine, and the mail server's address.
int Listen()
{
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr *>(&place), size), 0);
    listen(listener, 4);
    getsockname(listener, reinterpret_cast<sockaddr *>(&place), &size);
    MailServer = {QStringLiteral("smtp://127.0.0.1:%1").arg(ntohs(place.sin_port)), {}, {}, "agency@example.com"};
    return listener;
}

// Takes one message and gives back all that was said to it. It may hang up instead of confirming.
QByteArray TakeMessage(int listener, bool confirms = true, int most = 1000)
{
    const int connection = accept(listener, nullptr, nullptr);
    const auto say = [&](const char *line) { send(connection, line, strlen(line), MSG_NOSIGNAL); };
    QByteArray heard, line;
    bool isText = false;
    int messages = 0;
    say("220 ready\r\n");
    for (char c; recv(connection, &c, 1, 0) == 1;) {
        line += c;
        if (c != '\n')
            continue;
        heard += line;
        const bool textEnds = isText && line == ".\r\n";
        if (textEnds && !confirms)
            break;
        if (line.startsWith("MAIL") && ++messages > most) {
            say("421 too many for one connection\r\n");
            break;
        }
        if (line.startsWith("DATA")) {
            isText = true;
            say("354 go on\r\n");
        } else if (!isText || textEnds) {
            isText = false;
            say(line.startsWith("RCPT TO:<nobody") ? "550 unknown\r\n" : "250 ok\r\n");
        }
        line.clear();
    }
    close(connection);
    return heard;
}

} // namespace

TEST(Mail, TravelsWithItsAttachments)
{
    QTemporaryDir folder;
    QFile file(folder.filePath("résumé 1.txt"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("attached");
    file.close();

    const int listener = Listen();
    QByteArray heard;
    std::thread server([&] { heard = TakeMessage(listener); });
    SendMail({.To = {"Ann <ann@example.com>"},
              .CC = {"bob@example.com", ""},
              .ReplyTo = "desk@example.com",
              .Subject = "Offer\r\nBcc: thief@example.com – grün",
              .Body = "Dear Ann",
              .Attachments = {file.fileName()}});
    server.join();
    EXPECT_TRUE(heard.contains("MAIL FROM:<agency@example.com>"));
    EXPECT_TRUE(heard.contains("RCPT TO:<ann@example.com>") && heard.contains("RCPT TO:<bob@example.com>"));
    EXPECT_TRUE(heard.contains("\r\nReply-To: desk@example.com\r\n"));
    EXPECT_FALSE(heard.contains("\r\nBcc:"));
    EXPECT_TRUE(heard.contains(QByteArray("Dear Ann").toBase64()) && heard.contains(QByteArray("attached").toBase64()));
    EXPECT_TRUE(heard.contains("filename*=UTF-8''r%C3%A9sum%C3%A9%201.txt"));

    // One wrong address takes the message from nobody else.
    QString told;
    MessageBoxHook = [&](const TMessageBox &box) {
        told = box.Text;
        return 0;
    };
    std::thread partly([&] { heard = TakeMessage(listener); });
    SendMail({.To = {"ann@example.com", "nobody@example.com"}, .Body = "Dear Ann"});
    partly.join();
    MessageBoxHook = nullptr;
    EXPECT_TRUE(heard.contains(QByteArray("Dear Ann").toBase64()));
    EXPECT_TRUE(told.endsWith("\nnobody@example.com")) << told.toStdString();

    std::thread refusing([&] { TakeMessage(listener); });
    EXPECT_THROW(SendMail({.To = {"nobody@example.com"}}), EMail);
    refusing.join();

    // Many at once: on one connection, to each alone, and a refusal stops nobody else.
    std::thread many([&] { heard = TakeMessage(listener); });
    const QStringList problems = SendMails({{.To = {"ann@example.com"}, .Body = "Dear Ann"},
                                            {.To = {"no address"}},
                                            {.To = {"bob@example.com"}, .Body = "Dear Bob"},
                                            {.To = {"nobody@example.com"}}});
    many.join();
    EXPECT_EQ(heard.count("MAIL FROM:"), 3);
    EXPECT_FALSE(heard.contains("To: ann@example.com, "));
    ASSERT_EQ(problems.size(), 4);
    EXPECT_TRUE(problems[0].isEmpty() && problems[2].isEmpty());
    EXPECT_FALSE(problems[1].isEmpty() || problems[3].isEmpty());
    close(listener);
    EXPECT_EQ(SendMails({{.To = {"ann@example.com"}}, {.To = {"bob@example.com"}}}).count(QString()), 0); // it is gone

    QFile logo(folder.filePath("my logo.png"));
    ASSERT_TRUE(logo.open(QIODevice::WriteOnly));
    const QByteArray page = MailText({.To = {"ann@example.com"},
                                      .Html = "<p>Dear Ann</p><img src=\"cid:my%20logo.png\">",
                                      .Images = {logo.fileName()}},
                                     "Larkfield Staffing <office@example.com>");
    EXPECT_TRUE(page.contains("From: \"Larkfield Staffing\" <office@example.com>"));
    EXPECT_TRUE(page.contains("Content-ID: <image1@korvel>") &&
                page.contains(QByteArray("<p>Dear Ann</p><img src=\"cid:image1@korvel\">").toBase64().left(76)));
    EXPECT_TRUE(page.contains("Content-Type: text/plain")) << "for those who read no pages";

    for (const char *bad : {"ann", "ann@", "a b@c", "a@b,c@d", "a@b\r\nDATA"})
        EXPECT_THROW(MailText({.To = {bad}}, "agency@example.com"), EMail) << bad;
    EXPECT_THROW(MailText({.To = {"ann@example.com"}, .Attachments = {"/missing"}}, {}), EMail);
    MailServer = {};
    EXPECT_THROW(SendMails({{.To = {"ann@example.com"}}}), EMail);
}

TEST(Mail, TellsTheTruthAboutSlowAndShortSpokenServers)
{
    const int listener = Listen();
    const std::vector<TMail> mails{{.To = {"ann@example.com"}}, {.To = {"bob@example.com"}}};

    std::thread twice([&] { TakeMessage(listener, true, 1), TakeMessage(listener); });
    EXPECT_EQ(SendMails(mails), QStringList({"", ""})) << "the second over another connection";
    twice.join();

    std::thread rude([&] { TakeMessage(listener, false); });
    try {
        SendMail(mails[0]);
        ADD_FAILURE() << "nobody has confirmed it";
    } catch (const EMail &error) {
        EXPECT_TRUE(error.Message().contains("may have been sent")) << error.Message().toStdString();
    }
    rude.join();

    // Nobody answers any more. Whoever has waited long enough presses Escape, once for all messages.
    QWidget window;
    std::thread impatient([&, escape = new QKeyEvent(QEvent::KeyPress, Qt::Key_Escape, Qt::NoModifier)] {
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        QCoreApplication::postEvent(&window, escape);
    });
    const QStringList problems = SendMails(mails);
    impatient.join();
    for (const QString &problem : problems)
        EXPECT_TRUE(problem.endsWith("you stopped waiting for it.")) << problem.toStdString();
    close(listener);
    MailServer = {};
}

TEST(Mail, FromStrangersIsReadAtOnceAndWithAllItsFiles)
{
    const QByteArray page = "<table>" + QByteArray("<tr><td colspan=20000>x</td></tr>\r\n").repeated(2000) + "</table>";
    const TReadMail mail = ReadMailText("MIME-Version: 1.0\r\nContent-Type: multipart/mixed; boundary=b\r\n\r\n"
                                        "--b\r\nContent-Type: text/html\r\n\r\n" +
                                        page + "\r\n--b\r\nContent-Type: application/pdf\r\n\r\n%PDF\r\n--b--\r\n");
    EXPECT_EQ(mail.Text.count('x'), 2000);
    ASSERT_EQ(mail.Files.size(), 1);
    EXPECT_EQ(mail.Files[0].Name, "Attachment.pdf");
    EXPECT_EQ(ReadMailText("From: " + QByteArray("a:").repeated(100'000) + "\r\n\r\nHello").Text, "");
}

// The desktop's command refuses empty words. "Send Email" begins with an address and nothing else.
TEST(Mail, BeginsWithAnAddressAlone)
{
    const StandIn desktop({"xdg-email"}, "for word; do [ \"$word\" ] || exit 1; done\n"
                                         "echo \"$*\" > \"$0.new\"; mv \"$0.new\" \"$0.started\"\n");
    DisplayMail({.To = {"ann@example.com"}});
    QFile started(desktop.Folder.filePath("xdg-email.started"));
    for (int i = 0; i < 500 && !started.exists(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_TRUE(started.open(QFile::ReadOnly));
    EXPECT_EQ(started.readAll(), "--utf8 mailto:ann@example.com\n");
}

TEST(OpenUrl, StartsNoPrograms)
{
    QStringList opened;
    OpenUrlHook = [&](const QUrl &url) {
        opened.append(url.toString());
        return true;
    };
    for (const char *url :
         {"https://example.com/a", "mailto:ann@example.com", "file:///bin/sh", "smb://x/y.exe", "nonsense"})
        static_cast<void>(OpenUrl(QUrl(url)));
    ShowFolder("/tmp");
    EXPECT_EQ(opened, QStringList({"https://example.com/a", "mailto:ann@example.com", "file:///tmp"}));
    OpenUrlHook = nullptr;
}
