#include "platform/forms/ReadDocument.h"

#include "platform/Exception.h"
#include "platform/forms/CodePage.h"
#include "platform/forms/ForeignPage.h"
#include "platform/forms/RichEdit.h"
#include "platform/forms/RtfReader.h"
#include "platform/net/MailFolders.h"
#include "platform/system/AppExec.h"
#include "platform/system/SaveFile.h"
#include "platform/system/WordProcessor.h"

#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QTextDocumentFragment>

namespace
{
QByteArray Bytes(const QString &name)
{
    QFile file(name);
    if (!file.open(QFile::ReadOnly))
        throw Exception(QStringLiteral("%1 could not be read: %2").arg(name, file.errorString()));
    return file.readAll();
}

// Some programs end a text with a sign that nobody is to read.
QString Decoded(const QByteArray &bytes)
{
    QString text = DecodeCodePage(bytes, 0);
    while (text.endsWith(u'\0') || text.endsWith(u'\x1a'))
        text.chop(1);
    return text;
}

// Formatted text from now on, whatever it was made of. Some programs write an accent behind its letter; word processors
// keep signs of their own for lines and hyphens.
void SetText(TRichEdit &text, QString plain)
{
    plain.replace(u'\v', u'\n').replace(u'\x1e', u'-').remove(u'\x1f');
    text.setPlainText(AsTyped(plain).normalized(QString::NormalizationForm_C));
    text.document()->setModified(true);
}

// Where the second column of a page begins: many lines begin there, and few run through the room before it.
qsizetype SecondColumn(const QStringList &lines)
{
    constexpr qsizetype first = 12, last = 90, fewest = 5;
    const auto isBlank = [](const QString &line, qsizetype at) { return at >= line.size() || line[at] == u' '; };
    qsizetype best = 0, most = fewest;
    for (qsizetype at = first; at < last; ++at) {
        qsizetype begins = 0, runs = 0, ends = 0;
        for (const QString &line : lines) {
            const bool hasRoom = isBlank(line, at - 1) && isBlank(line, at - 2);
            runs += !hasRoom;
            begins += hasRoom && !isBlank(line, at);
            ends += hasRoom && !line.left(at).trimmed().isEmpty();
        }
        if (begins > most && ends >= fewest && 3 * runs < begins + ends) {
            best = at;
            most = begins;
        }
    }
    return best;
}

// What stands beside the main column of a page follows at the end.
QStringList ColumnsApart(const QStringList &pages)
{
    QStringList text, aside;
    for (const QString &page : pages) {
        const QStringList lines = page.split(u'\n');
        const qsizetype column = SecondColumn(lines);
        if (column == 0) {
            text += lines;
            continue;
        }
        QStringList left, right;
        for (const QString &line : lines) {
            const bool isWhole = !line.mid(column - 2, 2).trimmed().isEmpty();
            left << (isWhole ? line : line.left(column).trimmed());
            right << (isWhole ? line : line.mid(column));
        }
        const bool isLeft = left.join(QString()).size() > right.join(QString()).size();
        const QStringList &main = isLeft ? left : right, &other = isLeft ? right : left;
        for (qsizetype at = 0; at < lines.size(); ++at) {
            if (!main[at].isEmpty() || other[at].isEmpty())
                text << main[at];
            if (main[at] != lines[at] && (!other[at].isEmpty() || main[at].isEmpty()))
                aside << other[at];
        }
    }
    return text + aside;
}

QString TextOfPdf(const QString &file, const QString &folder, TColumns columns)
{
    const QString result = folder + QStringLiteral("/text");
    TAppExec program;
    program.ExeName = QStringLiteral("pdftotext");
    program.ExeParams = {"-layout", "-q", "-enc", "UTF-8", QFileInfo(file).absoluteFilePath(), result};
    program.Wait = true;
    program.TimeLimit = 60;
    program.Execute();
    if (program.ExitCode() != 0)
        return {};
    const QStringList pages = QString::fromUtf8(Bytes(result)).split(u'\f');
    QString text = (columns == TColumns::OneAfterTheOther ? ColumnsApart(pages) : pages).join(u'\n');
    // Icons have no letters; some word processors write a blank as four signs.
    static const QRegularExpression icons("[\\x01-\\x08\\x0b\\x0e-\\x1f]"), blank("\\t\\r ?\\x{a0}?");
    return text.replace(blank, QStringLiteral(" ")).remove(icons);
}

// A page that comes from outside opens nothing else.
class PageAlone : public QTextDocument
{
    QVariant loadResource(int, const QUrl &) override { return {}; }
};

void SetHtml(TRichEdit &text, const QByteArray &html)
{
    PageAlone page;
    page.setHtml(ForeignPage(AsTyped(Decoded(html))));
    text.clear();
    QTextCursor(text.document()).insertFragment(QTextDocumentFragment(&page));
    text.document()->setModified(true);
}

// What a document is, whatever its name says: many websites give a page, or a saved message, the name of a word
// processor's document, and people rename what a program refuses.
QString KindOf(const QString &file, const QByteArray &bytes)
{
    const QString kind = QFileInfo(file).suffix().toLower();
    const bool isWord = kind == u"doc" || kind == u"docx" || kind == u"odt";
    if (bytes.startsWith("PK\x03\x04"))
        return isWord ? kind : QStringLiteral("docx");
    if (bytes.startsWith("\xd0\xcf\x11\xe0"))
        return isWord ? kind : QStringLiteral("doc");
    const QByteArray start = DecodeCodePage(bytes.left(2000), 0).trimmed().toLower().toLatin1();
    return start.startsWith("%pdf")                           ? QStringLiteral("pdf")
           : start.startsWith("mime-version:")                ? QStringLiteral("eml")
           : start.startsWith('<') && start.contains("<html") ? QStringLiteral("html")
                                                              : kind;
}

bool IsLocked(const QString &kind, const QByteArray &bytes)
{
    if (kind == u"pdf")
        return bytes.contains("/Encrypt");
    if (!bytes.startsWith("\xd0\xcf\x11\xe0"))
        return false;
    if (kind == u"docx")
        return true; // no archive any more
    constexpr qsizetype sector = 512, flags = 11;
    for (qsizetype at = sector; at + flags < bytes.size(); at += sector)
        if (QByteArrayView(bytes).sliced(at).startsWith("\xec\xa5")) // here begins the text's own part
            return bytes[at + flags] & 1;
    return false;
}

bool IsReadable(const QString &text)
{
    constexpr int longestWord = 20'000; // what has no blanks at all takes minutes to show
    int letters = 0;
    for (const QChar c : text) {
        const bool isBlank = c.isSpace();
        letters = isBlank ? 0 : letters + 1;
        if ((c.unicode() < 32 && !isBlank) || letters > longestWord)
            return false;
    }
    return true;
}

// A saved message: its first attachment that can be read, or what it says. An attachment may be a saved page, which
// looks like a message; one inside of that isn't opened any more.
void ReadMail(const QByteArray &message, const QString &folder, TRichEdit &text, bool isAttached = false)
{
    const TReadMail mail = ReadMailText(message);
    for (const TMailFile &file : mail.Files)
        if (const QString kind = QFileInfo(file.Name).suffix().toLower();
            QStringList{"doc", "docx", "odt", "rtf", "pdf", "html", "htm", "txt"}.contains(kind)) {
            if (KindOf(file.Name, file.Bytes) == u"eml") {
                if (isAttached)
                    continue;
                return ReadMail(file.Bytes, folder, text, true);
            }
            const QString copy = folder + QStringLiteral("/attachment.") + kind;
            SaveFile(copy, file.Bytes);
            return ReadDocument(copy, text);
        }
    SetText(text, mail.Text);
}
} // namespace

void ReadDocument(const QString &file, TRichEdit &text, TColumns columns)
{
    const QTemporaryDir folder;
    const QByteArray bytes = Bytes(file);
    const QString kind = KindOf(file, bytes);
    text.SetRtf({});
    if (kind == u"pdf") {
        SetText(text, TextOfPdf(file, folder.path(), columns));
    } else if (kind == u"html" || kind == u"htm") {
        SetHtml(text, bytes);
    } else if (kind == u"doc" || kind == u"docx" || kind == u"odt") {
        if (!CheckWord())
            throw Exception(QStringLiteral("LibreOffice must be installed to read this type of document."));
        const QString named = folder.filePath(QStringLiteral("document.") + kind); // the word processor goes by names
        SaveFile(named, bytes);
        if (const QString readable = ConvertDocument(named, QStringLiteral("rtf"), folder.path()); !readable.isEmpty())
            text.LoadFromFile(readable);
    } else if (kind == u"eml") {
        ReadMail(bytes, folder.path(), text);
    } else if (IsRtf(bytes)) {
        text.SetRtf(bytes);
    } else {
        SetText(text, Decoded(bytes));
    }
    const QString plain = text.PlainText();
    if (plain.trimmed().isEmpty() || !IsReadable(plain)) {
        text.SetRtf({});
        throw Exception(QFileInfo(file).fileName() + (IsLocked(kind, bytes)
                                                          ? QStringLiteral(" is protected with a password.")
                                                          : QStringLiteral(" contains no readable text.")));
    }
}

QByteArray RtfOfDocument(const QString &file)
{
    TRichEdit document;
    ReadDocument(file, document);
    return document.Rtf();
}
