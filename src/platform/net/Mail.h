#pragma once

#include "platform/Exception.h"

#include <QByteArray>
#include <QStringList>
#include <functional>
#include <vector>

class EMail : public Exception
{
    using Exception::Exception;
};

struct TMail {
    QStringList To, CC;
    QString ReplyTo;
    QString Subject;
    QString Body;            // plain text,
    QString Html = {};       // or a page, which then takes its place
    QStringList Images = {}; // files that the page shows by their names: <img src="cid:logo.png">
    QStringList Attachments = {};
};

// Opens a new message in the person's own mail program, ready to be looked at and sent. Raises EMail when
// there is none. Many desktops know that only later: then the user is told, and what the caller has to add.
void DisplayMail(const TMail &mail, const QString &toAdd = {});

// Sends a message at once, without showing it; while no mail server is set, it is displayed instead. Raises EMail when
// the server does not take it.
void SendMail(const TMail &mail);

// Sends many messages at once, over one connection. Answers for each why the server did not take it; empty: it was
// sent. A server that can't be reached or refuses the login is asked once. Raises EMail when no mail server is set.
// Whoever waits is told after each message, by its number and what was wrong with it, and stops the rest by Escape.
using MailSent = std::function<void(std::size_t number, const QString &problem)>;
QStringList SendMails(const std::vector<TMail> &mails, const MailSent &sent = {});

// The server for outgoing mail: set at login from the configuration. Nothing is sent while its address is empty.
struct TMailServer {
    QString Address; // "smtps://mail.example.com", or "smtp://..." with STARTTLS
    QString UserName, Password;
    QString From;
};
extern TMailServer MailServer;

// The message as it travels. Raises EMail when an attachment cannot be read or an address is none.
QByteArray MailText(const TMail &mail, const QString &from);

// Tests look here instead of sending or showing anything.
extern std::function<void(const TMail &mail, bool displayed)> MailHook;
