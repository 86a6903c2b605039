#pragma once

#include "platform/Exception.h"

#include <QDateTime>
#include <QStringList>

// The user's mailbox on his mail server (IMAP), to be read: nothing in it changes, and what he hasn't read yet stays
// unread.

class EMailFolders : public Exception
{
    using Exception::Exception;
};

struct TMailFolder {
    QByteArray Path;   // as the server calls it
    QStringList Names; // from the outermost folder down to this one
    int Count = 0;     // its messages
};
struct TMailHead {
    quint32 UID = 0;
    QString From, Subject;
    QDateTime Received;
};
struct TMailFile {
    QString Name;
    QByteArray Bytes;
};
struct TReadMail {
    QString Text;
    QList<TMailFile> Files;
};

// Each asks the server anew, beside the windows, and raises EMailFolders when it doesn't answer or refuses.
class TMailbox
{
public:
    // "imaps://mail.example.com"; "imap://..." is enciphered by STARTTLS, but on this machine
    TMailbox(const QString &address, const QString &login, const QString &password)
        : FAddress(address), FLogin(login), FPassword(password)
    {
    }
    QList<TMailFolder> Folders() const;
    QList<TMailHead> Newest(const QByteArray &folder, int count) const; // the newest first; 0: all
    TReadMail Read(const QByteArray &folder, quint32 uid) const;

private:
    template <class Work> auto Ask(Work work) const;
    QString FAddress, FLogin, FPassword;
};

TReadMail ReadMailText(const QByteArray &message); // as it travels, or lies in an .eml file
