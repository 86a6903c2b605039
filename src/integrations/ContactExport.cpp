// "Export to Outlook": a contact or an employee becomes an entry of the user's own address book, and stays the same
// entry with every further export. Without the address of a book the entry is opened in the user's mail program.
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Background.h"
#include "platform/net/Http.h"
#include "platform/system/SaveFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/LentDocument.h"

#include <QRegularExpression>
#include <QUrl>

namespace
{
// By this mark the exchange of appointments finds the person too.
QString MarkOf(bool isEmployee, const QString &key)
{
    return QString(isEmployee ? "[Korvel-E:%1]" : "[Korvel:%1]").arg(key);
}

// ---- An entry: lines "NAME;TYPE=WORK:value"

QString Escaped(const QString &text)
{
    return QString(text)
        .trimmed()
        .replace(u'\\', "\\\\")
        .replace(u',', "\\,")
        .replace(u';', "\\;")
        .remove(u'\r')
        .replace(u'\n', "\\n");
}

const QString OfTheBook(QChar::ObjectReplacementCharacter); // stands for what only the book may know

struct TEntryLine {
    const char *Name; // with its type
    QStringList Values;
    QStringList Stored = {}; // what the book has for them
};

std::vector<TEntryLine> LinesOf(bool isEmployee, const QString &key)
{
    const TNamedRow row = db1->Row(
        isEmployee
            ? Sql("SELECT First_Name, Last_Name, Salutation, NickName, Address1, Address2, "
                  "City, StateCode, PostalCode, dbo.FMTPHONE(Phone) AS Phone, '' AS Extension, "
                  "dbo.FMTPHONE(Facsimile) AS Facsimile, InternetHTTPWeb, InternetSMTPEmail "
                  "FROM EmployeeMaster WHERE EMPLOYEE_ID = ?",
                  key)
            : Sql("SELECT C.First_Name, C.Last_Name, C.Salutation, C.NickName, C.Title, "
                  "RTRIM(M.Customer_Name) + ' - ' + RTRIM(D.Division_Name) AS Company, C.Address1, C.Address2, C.City, "
                  "C.StateCode, C.PostalCode, dbo.FMTPHONE(C.Phone) AS Phone, C.Phone_Extension AS Extension, "
                  "dbo.FMTPHONE(C.Facsimile) AS Facsimile, dbo.FMTPHONE(C.MobilePhone) AS Mobile, C.InternetHTTPWeb, "
                  "C.InternetSMTPEmail FROM ContactMaster C "
                  "LEFT JOIN DivisionMaster D ON D.Division_ID = C.Division_ID "
                  "LEFT JOIN CustomerMaster M ON M.Customer_ID = D.Customer_ID WHERE C.CONTACT_ID = ?",
                  key));
    const auto text = [&](const char *column) { return row.Text(column); };
    const QString first = text("First_Name"), last = text("Last_Name"), extension = text("Extension");
    if (first.isEmpty() && last.isEmpty())
        throw Exception("Please save this record before you export it.");
    const QString street = (text("Address1") + '\n' + text("Address2")).trimmed();
    std::vector<TEntryLine> lines{
        {"UID", {QString(isEmployee ? "korvel-E-" : "korvel-C-") + key}},
        {"X-CUSTOMERID", {MarkOf(isEmployee, key)}},
        {"FN", {(first + ' ' + last).trimmed()}},
        {"N", {last, first, OfTheBook, text("Salutation"), OfTheBook}},
        {"NICKNAME", {text("NickName")}},
        {"ADR;TYPE=WORK",
         {OfTheBook, OfTheBook, street, text("City"), text("StateCode"), text("PostalCode"), OfTheBook}},
        {"TEL;TYPE=WORK,VOICE", {extension.isEmpty() ? text("Phone") : text("Phone") + '-' + extension}},
        {"TEL;TYPE=WORK,FAX", {text("Facsimile")}},
        {"URL", {text("InternetHTTPWeb")}},
        {"EMAIL;TYPE=INTERNET", {text("InternetSMTPEmail")}}};
    if (!isEmployee) // what an employee's entry has of these the user has added
        lines.insert(lines.end(),
                     {{"TITLE", {text("Title")}}, {"ORG", {text("Company")}}, {"TEL;TYPE=CELL", {text("Mobile")}}});
    return lines;
}

QString Text(const TEntryLine &line)
{
    QStringList values;
    for (const QString &value : line.Values)
        values << (value == OfTheBook ? line.Stored.value(values.size()) : Escaped(value));
    return QString(line.Name) + ':' + values.join(';');
}

// What a line is about, however the program that wrote it last puts it: "item1.TEL;type=WORK;type=VOICE;type=pref" and
// "TEL;TYPE=WORK,VOICE" are both "TEL-WORK".
QString KindOf(const QString &name)
{
    static const QRegularExpression ofProgram("^[^.;]+\\.|;PREF=\\d+"), divider("[;,=]");
    QStringList words = QString(name).remove(ofProgram).toUpper().remove(u'"').split(divider, Qt::SkipEmptyParts);
    words.removeIf([](const QString &word) {
        return word == u"TYPE" || word == u"PREF" || word == u"VOICE" || word == u"INTERNET";
    });
    words.sort();
    return words.join('-');
}

constexpr char Written[] = "X-KORVEL-WRITTEN"; // which lines are Korvel's, by their kinds

// What the user has added stays: pictures, birthdays, notes, and telephones that Korvel didn't know. What Korvel has
// written is as it has it now: a number that was deleted goes. Entries of older versions don't tell whose a line is.
QByteArray Entry(const QByteArray &stored, std::vector<TEntryLine> lines)
{
    static const QRegularExpression divider("(?<!\\\\);");
    const QStringList book =
        QString::fromUtf8(stored).remove('\r').replace("\n ", "").replace("\n\t", "").split('\n', Qt::SkipEmptyParts);
    const QString before = book.filter(QRegularExpression(QString("^%1:").arg(Written))).value(0).section(':', 1);
    QStringList kept, written;
    for (const QString &line : book) {
        const QString name = line.section(':', 0, 0), value = line.section(':', 1), kind = KindOf(name);
        const auto own = std::ranges::find_if(lines, [&](const TEntryLine &each) {
            return each.Stored.isEmpty() && kind == KindOf(each.Name) &&
                   (before.isEmpty() || before.split(' ').contains(kind) || value == Text(each).section(':', 1));
        });
        if (own != lines.end())
            own->Stored = value.split(divider);
        else if (name != u"BEGIN" && name != u"END" && name != u"VERSION" && name != QLatin1String(Written))
            kept << line;
    }
    QStringList all{"BEGIN:VCARD", "VERSION:3.0"};
    for (const TEntryLine &line : lines)
        if (std::ranges::any_of(line.Values,
                                [](const QString &value) { return !value.isEmpty() && value != OfTheBook; })) {
            all << Text(line);
            written << KindOf(line.Name);
        }
    all << Written + (':' + written.join(' '));
    return (all + kept + QStringList{"END:VCARD", ""}).join("\r\n").toUtf8();
}

// ---- The address book

struct TAddressBook {
    QString Address, Login, Password;
};

// Runs beside the windows.
void Store(const TAddressBook &book, std::vector<TEntryLine> lines)
{
    const auto request = [&](const QString &name) {
        return HttpRequest{.Url = book.Address + (book.Address.endsWith('/') ? "" : "/") + name,
                           .UserName = book.Login,
                           .Password = book.Password,
                           .TimeoutSeconds = 20};
    };
    const QString uid = lines[0].Values[0], mark = Text(lines[1]);
    for (int copy = 1; copy < 10; ++copy) {
        lines[0].Values = {copy > 1 ? uid + '-' + QString::number(copy) : uid};
        HttpRequest write = request(lines[0].Values[0] + ".vcf");
        const HttpResponse stored = HttpSend(write);
        if (stored.Status != 404 && !stored.Ok())
            throw Exception(QString("The address book rejected the request (%1).").arg(stored.Status));
        if (stored.Ok() && !stored.Body.contains(mark.toUtf8()))
            continue; // the user has made it an entry of his own
        write.Method = "PUT";
        write.ContentType = "text/vcard; charset=utf-8";
        write.Body = Entry(stored.Ok() ? stored.Body : QByteArray(), lines);
        write.Headers << (stored.Ok() ? "If-Match: " + QString::fromLatin1(stored.ETag) : "If-None-Match: *");
        if (const HttpResponse answer = HttpSend(write); !answer.Ok())
            throw Exception(QString("The address book rejected the contact (%1).").arg(answer.Status));
        return;
    }
}

void TellFailure(const QString &person, const QString &problem)
{
    if (!problem.isEmpty())
        ShowMessageBox({.Text = person + " was not exported.\n\n" + problem, .Type = TMsgType::Error});
}

void Export(bool isEmployee, const QString &key)
{
    const WaitCursor wait;
    try {
        const std::vector<TEntryLine> lines = LinesOf(isEmployee, key);
        if (!WorkStation.ContactsAddress.isEmpty())
            return InBackground(
                [lines,
                 book = TAddressBook{WorkStation.ContactsAddress, WorkStation.MailLogin, WorkStation.MailPassword}] {
                    Store(book, lines);
                    return QString();
                },
                [person = lines[2].Values[0]](const QString &problem) { TellFailure(person, problem); });
        const auto card = std::make_shared<TLentDocument>(lines[0].Values[0] + ".vcf");
        SaveFile(card->File, Entry({}, lines));
        card->Open();
    } catch (const EAbort &) {
        throw;
    } catch (const Exception &error) {
        TellFailure("This person", error.Message());
    }
}

const ScreenEntered Entered[] = {{{.Loader = TLoader::AddOrUpdateContactFolderItem,
                                   .ScreenID = "OL02",
                                   .Open = [](const TOpenRequest &request) { Export(false, request.Key); },
                                   .Of = KeyOf("CT"),
                                   .IsCommand = true}},
                                 {{.Loader = TLoader::AddOrUpdateEmployeeFolderItem,
                                   .ScreenID = "OL02",
                                   .Open = [](const TOpenRequest &request) { Export(true, request.Key); },
                                   .Of = KeyOf("EM"),
                                   .IsCommand = true}}};
} // namespace
