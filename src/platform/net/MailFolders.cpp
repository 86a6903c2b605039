#include "platform/net/MailFolders.h"

#include "platform/forms/CodePage.h"
#include "platform/forms/ForeignPage.h"
#include "platform/net/Transfer.h"

#undef signals // names of the library below
#undef slots
#include <gmime/gmime.h>

#include <QDeadlineTimer>
#include <QLocale>
#include <QMimeDatabase>
#include <QRegularExpression>
#include <QTextDocument>
#include <QUrl>
#include <QtNetwork/QSslSocket>
#include <algorithm>
#include <memory>

namespace
{
constexpr int Patience = 15'000; // milliseconds for an answer
constexpr qsizetype LargestMessage = 100 << 20;

// What the server says to a command. Longer texts travel behind a line, by their length.
struct Answer {
    QByteArray Line;
    QByteArrayList Texts;
};

class Session
{
public:
    Session(const QUrl &address, const QString &login, const QString &password)
    {
        const bool isHere = address.host() == u"localhost" || address.host() == u"127.0.0.1";
        const bool byTls = address.scheme() == u"imaps";
        if (byTls)
            FSocket.connectToHostEncrypted(address.host(), quint16(address.port(993)));
        else
            FSocket.connectToHost(address.host(), quint16(address.port(143)));
        if (!(byTls ? FSocket.waitForEncrypted(Patience) : FSocket.waitForConnected(Patience)))
            Fail(FSocket.errorString());
        Line(); // its greeting
        if (!byTls && !isHere) {
            Command("STARTTLS");
            FSocket.readAll(); // what came along unenciphered could be anybody's
            FSocket.startClientEncryption();
            if (!FSocket.waitForEncrypted(Patience))
                Fail(FSocket.errorString());
        }
        Command("LOGIN " + Quoted(login.toUtf8()) + ' ' + Quoted(password.toUtf8()));
    }
    ~Session()
    {
        FSocket.write("z LOGOUT\r\n");
        FSocket.flush();
    }

    QList<Answer> Command(const QByteArray &command)
    {
        const QByteArray tag = 'a' + QByteArray::number(++FCommands) + ' ';
        FSocket.write(tag + command + "\r\n");
        QList<Answer> answers;
        for (;;) {
            Answer answer{Line(), {}};
            static const QRegularExpression length("\\{(\\d+)\\}$");
            for (auto match = length.match(QString::fromLatin1(answer.Line)); match.hasMatch();
                 match = length.match(QString::fromLatin1(answer.Line))) {
                answer.Line.chop(match.capturedLength());
                answer.Texts << Bytes(match.captured(1).toLongLong());
                answer.Line += Line();
            }
            if (!answer.Line.startsWith(tag)) {
                answers << answer;
                continue;
            }
            if (!answer.Line.mid(tag.size()).startsWith("OK"))
                Fail(QString::fromUtf8(answer.Line.mid(tag.size())));
            return answers;
        }
    }

    static QByteArray Quoted(QByteArray text)
    {
        text.replace('\r', "").replace('\n', "").replace('\\', "\\\\").replace('"', "\\\"");
        return '"' + text + '"';
    }

private:
    [[noreturn]] static void Fail(const QString &why) { throw EMailFolders(why); }

    void Wait()
    {
        const QDeadlineTimer patience(Patience);
        do
            if (IsGivenUp())
                Fail(QStringLiteral("You stopped waiting for it."));
            else if (FSocket.waitForReadyRead(200))
                return;
        while (FSocket.error() == QAbstractSocket::SocketTimeoutError && !patience.hasExpired());
        Fail(FSocket.errorString());
    }
    QByteArray Line()
    {
        while (!FSocket.canReadLine())
            Wait();
        return FSocket.readLine().trimmed();
    }
    QByteArray Bytes(qint64 count)
    {
        if (count > LargestMessage)
            Fail(QStringLiteral("A message is too large."));
        QByteArray bytes;
        while (bytes.size() < count) {
            if (!FSocket.bytesAvailable())
                Wait();
            bytes += FSocket.read(count - bytes.size());
        }
        return bytes;
    }

    QSslSocket FSocket; // checks the server's certificate
    int FCommands = 0;
};

// Names of folders: "Entw&APw-rfe" is "Entwürfe".
QString FolderName(const QByteArray &path)
{
    QString name;
    for (qsizetype at = 0; at < path.size(); ++at) {
        const qsizetype end = path[at] == '&' ? path.indexOf('-', at) : -1;
        if (end < 0) {
            name += QLatin1Char(path[at]);
            continue;
        }
        const QByteArray letters = QByteArray::fromBase64(path.mid(at + 1, end - at - 1).replace(',', '/'));
        if (end == at + 1)
            name += u'&';
        for (qsizetype i = 0; i + 1 < letters.size(); i += 2)
            name += QChar(ushort(uchar(letters[i]) << 8 | uchar(letters[i + 1])));
        at = end;
    }
    return name;
}

// ---- Messages

template <class T> auto Owned(T *object)
{
    return std::unique_ptr<T, void (*)(T *)>(object, [](T *each) { g_object_unref(each); });
}

// A sender that consists of thousands of groups within each other ends the program in the library that reads it.
bool IsHarmless(const QByteArray &message)
{
    constexpr int most = 5000;
    bool isAddress = false;
    qsizetype groups = 0; // of a header, with the lines that continue it
    for (qsizetype begin = 0, end; begin < message.size() && groups < most; begin = end + 1) {
        end = message.indexOf('\n', begin);
        if (end < 0)
            end = message.size();
        const QByteArrayView line = QByteArrayView(message).sliced(begin, end - begin);
        if (!line.startsWith(' ') && !line.startsWith('\t')) {
            constexpr qsizetype longestName = 20;
            const QByteArray start = line.first(std::min(line.size(), longestName)).toByteArray().toLower();
            const QByteArray name = start.first(std::max<qsizetype>(0, start.indexOf(':')));
            isAddress = name.contains("from") || name.contains("to") || name.contains("cc") || name.contains("sender");
            groups = 0;
        }
        if (isAddress)
            groups += std::ranges::count(line, ':');
    }
    return groups < most;
}

auto MessageOf(const QByteArray &bytes)
{
    static const bool isReady = (g_mime_init(), true);
    (void)isReady;
    if (!IsHarmless(bytes))
        return Owned<GMimeMessage>(nullptr);
    const auto stream = Owned(g_mime_stream_mem_new_with_buffer(bytes.constData(), size_t(bytes.size())));
    const auto parser = Owned(g_mime_parser_new_with_stream(stream.get()));
    return Owned(g_mime_parser_construct_message(parser.get(), nullptr));
}

QByteArray ContentOf(GMimePart *part)
{
    const auto stream = Owned(g_mime_stream_mem_new());
    if (GMimeDataWrapper *content = g_mime_part_get_content(part))
        g_mime_data_wrapper_write_to_stream(content, stream.get());
    const GByteArray *bytes = g_mime_stream_mem_get_byte_array(GMIME_STREAM_MEM(stream.get()));
    return QByteArray(reinterpret_cast<const char *>(bytes->data), qsizetype(bytes->len));
}

// Some telephones and scanners attach documents without a name.
QString NameOf(GMimePart *part)
{
    const QString name = QString::fromUtf8(g_mime_part_get_filename(part));
    GMimeContentType *type = g_mime_object_get_content_type(GMIME_OBJECT(part));
    if (!name.isEmpty() || !g_mime_content_type_is_type(type, "application", "*"))
        return name;
    const QString kind =
                      QStringLiteral("application/") + QString::fromUtf8(g_mime_content_type_get_media_subtype(type)),
                  suffix = QMimeDatabase().mimeTypeForName(kind).preferredSuffix();
    return suffix.isEmpty() ? QString() : QStringLiteral("Attachment.") + suffix;
}

TMailHead HeadOf(const Answer &answer)
{
    static const QRegularExpression uid("\\bUID (\\d+)"), date("INTERNALDATE \"([^\"]+)\"");
    TMailHead head;
    const QString line = QString::fromLatin1(answer.Line);
    head.UID = uid.match(line).captured(1).toUInt();
    const QString when = date.match(line).captured(1).trimmed();
    head.Received = QLocale::c().toDateTime(when.section(u' ', 0, 1), "d-MMM-yyyy HH:mm:ss");
    if (const auto message = MessageOf(answer.Texts.value(0))) {
        head.Subject = QString::fromUtf8(g_mime_message_get_subject(message.get()));
        InternetAddressList *from = g_mime_message_get_from(message.get());
        if (InternetAddress *sender = from ? internet_address_list_get_address(from, 0) : nullptr) {
            head.From = QString::fromUtf8(internet_address_get_name(sender));
            if (head.From.isEmpty() && INTERNET_ADDRESS_IS_MAILBOX(sender))
                head.From = QString::fromUtf8(internet_address_mailbox_get_addr(INTERNET_ADDRESS_MAILBOX(sender)));
        }
    }
    return head;
}
} // namespace

TReadMail ReadMailText(const QByteArray &bytes)
{
    TReadMail mail;
    const auto message = MessageOf(bytes);
    if (!message)
        return mail;
    QString html;
    GMimePartIter *parts = g_mime_part_iter_new(GMIME_OBJECT(message.get()));
    do {
        GMimeObject *object = g_mime_part_iter_get_current(parts);
        if (!object || !GMIME_IS_PART(object))
            continue;
        GMimePart *part = GMIME_PART(object);
        const QString name = NameOf(part);
        if (!name.isEmpty()) {
            mail.Files << TMailFile{name, ContentOf(part)};
        } else if (GMIME_IS_TEXT_PART(object)) {
            QString &whole =
                g_mime_content_type_is_type(g_mime_object_get_content_type(object), "text", "html") ? html : mail.Text;
            if (!g_mime_object_get_content_type_parameter(object, "charset")) {
                whole += DecodeCodePage(ContentOf(part), 0);
                continue;
            }
            char *text = g_mime_text_part_get_text(GMIME_TEXT_PART(object));
            whole += QString::fromUtf8(text);
            g_free(text);
        }
    } while (g_mime_part_iter_next(parts));
    g_mime_part_iter_free(parts);
    if (mail.Text.trimmed().isEmpty()) {
        QTextDocument page;
        page.setHtml(ForeignPage(html));
        mail.Text = page.toPlainText();
    }
    mail.Text.remove(u'\r');
    return mail;
}

// ---- The mailbox

template <class Work> auto TMailbox::Ask(Work work) const
{
    const QUrl address(FAddress.contains("://") ? FAddress : "imaps://" + FAddress);
    if (address.host().isEmpty() || !address.scheme().startsWith("imap"))
        throw EMailFolders(QStringLiteral("'%1' is not the address of a mail server.").arg(FAddress));
    try {
        return BesideTheWindows([&] {
            Session session(address, FLogin, FPassword);
            return work(session);
        });
    } catch (const EMailFolders &error) {
        throw EMailFolders(
            QStringLiteral("The mail server %1 could not be read: %2").arg(address.host(), error.Message()));
    }
}

QList<TMailFolder> TMailbox::Folders() const
{
    return Ask([](Session &session) {
        static const QRegularExpression form("^\\* LIST \\(([^)]*)\\) (?:\"(.*?)\"|NIL) ?(.*)$"),
            count("MESSAGES (\\d+)");
        QList<TMailFolder> folders;
        for (const Answer &answer : session.Command("LIST \"\" \"*\"")) {
            const auto match = form.match(QString::fromLatin1(answer.Line));
            if (!match.hasMatch() || match.captured(1).contains("\\Noselect", Qt::CaseInsensitive))
                continue;
            TMailFolder folder;
            folder.Path = !answer.Texts.isEmpty() ? answer.Texts[0] : match.captured(3).toLatin1();
            if (folder.Path.startsWith('"'))
                folder.Path = folder.Path.mid(1, folder.Path.size() - 2).replace("\\\"", "\"").replace("\\\\", "\\");
            const QString divider = match.captured(2), name = FolderName(folder.Path);
            folder.Names = divider.isEmpty() ? QStringList(name) : name.split(divider);
            folders << folder;
        }
        for (TMailFolder &folder : folders)
            for (const Answer &answer : session.Command("STATUS " + Session::Quoted(folder.Path) + " (MESSAGES)"))
                folder.Count =
                    std::max(folder.Count, count.match(QString::fromLatin1(answer.Line)).captured(1).toInt());
        return folders;
    });
}

QList<TMailHead> TMailbox::Newest(const QByteArray &folder, int count) const
{
    return Ask([&](Session &session) {
        session.Command("EXAMINE " + Session::Quoted(folder));
        QByteArrayList found;
        for (const Answer &answer : session.Command("UID SEARCH ALL"))
            if (answer.Line.startsWith("* SEARCH"))
                found += answer.Line.mid(9).split(' ');
        found.removeAll(QByteArray());
        if (count > 0)
            found = found.mid(std::max<qsizetype>(0, found.size() - count));
        QList<TMailHead> heads;
        if (found.isEmpty())
            return heads;
        for (const Answer &answer :
             session.Command("UID FETCH " + found.first() + ':' + found.last() + // servers limit a command's length
                             " (UID INTERNALDATE BODY.PEEK[HEADER.FIELDS (FROM SUBJECT CONTENT-TYPE)])"))
            if (const TMailHead head = HeadOf(answer); head.UID > 0)
                heads << head;
        std::ranges::stable_sort(heads, std::greater(), &TMailHead::Received);
        return heads;
    });
}

TReadMail TMailbox::Read(const QByteArray &folder, quint32 uid) const
{
    return ReadMailText(Ask([&](Session &session) {
        session.Command("EXAMINE " + Session::Quoted(folder));
        for (const Answer &answer : session.Command("UID FETCH " + QByteArray::number(uid) + " (UID BODY.PEEK[])"))
            if (!answer.Texts.isEmpty())
                return answer.Texts.last();
        throw EMailFolders(QStringLiteral("This message no longer exists."));
    }));
}
