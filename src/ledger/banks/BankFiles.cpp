#include "ledger/banks/BankFiles.h"

#include "platform/Exception.h"

#include <QRegularExpression>

namespace
{
Currency Cents(const QString &text)
{
    return Currency::FromCents(text.trimmed().toLongLong());
}

QStringList LinesOf(const QByteArray &file)
{
    QString text = QString::fromLatin1(file.startsWith("\xEF\xBB\xBF") ? file.mid(3) : file);
    QStringList lines = text.replace("\r\n", "\n").replace(u'\r', u'\n').split(u'\n');
    if (lines.last().trimmed().isEmpty())
        lines.removeLast();
    return lines;
}

QString WithoutSlash(QString text)
{
    text = text.trimmed();
    if (text.endsWith(u'/'))
        text.chop(1);
    return text.trimmed();
}

// A record of a report, with the lines that continue it.
struct Record {
    int Line = 0; // from 1
    QStringList Fields;
    QString At(qsizetype field) const { return Fields.value(field).trimmed(); }
};

// Where the references of a transaction begin: behind what tells when the money is available.
qsizetype ReferencesAt(const Record &record)
{
    constexpr int mostDays = 31; // a damaged number would take all memory
    const QString funds = record.At(3).toUpper();
    const int days = std::clamp(record.At(4).toInt(), 0, mostDays);
    return 4 + (funds == u"S" ? 3 : funds == u"V" ? 2 : funds == u"D" ? 1 + 2 * days : 0);
}

// A continuation goes on with the next field, or with the text at the end. A word that didn't fit on the line is whole
// again.
void Continue(Record &record, const QString &more, bool isWordCut)
{
    const qsizetype missing = ReferencesAt(record) + 2 - record.Fields.size();
    if (missing < 0) {
        record.Fields.last() += (isWordCut ? "" : " ") + more;
        return;
    }
    for (qsizetype i = 0; i < missing && !more.contains(u','); ++i) // no references: all of it is the text
        record.Fields << QString();
    record.Fields << more.split(u',');
}

std::vector<Record> RecordsOf(const QStringList &lines)
{
    // Some banks write several records on a line, also without a blank between them: then only what no date in a text
    // looks like begins one.
    static const QRegularExpression next(
        "/\\s*(?=16,\\d{3},|02,\\d*,\\d*,\\d?,|03,\\w+,(?:[A-Z]{3})?,|49,[+-]?\\d*,\\d+/)"
        "|/\\s+(?=(?:0[23]|49|88|9[89]),)");
    std::vector<Record> records;
    bool isWordCut = false;
    for (int i = 0; i < lines.size(); ++i) {
        for (const QString &part : lines[i].split(next)) {
            const QString text = WithoutSlash(part);
            if (text.startsWith(u"88,") && !records.empty())
                Continue(records.back(), text.mid(3), isWordCut);
            else if (!text.isEmpty())
                records.push_back({i + 1, text.split(u',')});
        }
        const int width = records.empty() ? 0 : records[0].At(6).toInt(); // as the report says itself
        isWordCut = width > 0 && lines[i].size() == width && lines[i].back().isLetterOrNumber();
    }
    return records;
}

QDate DateOf(const Record &group)
{
    const QString date = group.At(4);
    return QDate::fromString(date.size() == 6 ? "20" + date : date, "yyyyMMdd");
}
} // namespace

TBankReport ReadBankReport(const QByteArray &file, const QStringList &types)
{
    const QStringList lines = LinesOf(file);
    const std::vector<Record> records = RecordsOf(lines);
    if (records.empty() || records[0].At(0) != u"01")
        throw Exception("File format not supported");
    TBankReport report{.Lines = int(lines.size())};
    Record group;
    QString account;
    const auto unreadable = [](const char *what, int line, const QString &text) {
        throw Exception(
            QString("The %1 on line %2 could not be read: %3").arg(QLatin1StringView(what)).arg(line).arg(text));
    };
    for (const Record &record : records) {
        const QString code = record.At(0);
        if (code == u"01") {
            report.Header = lines[record.Line - 1].trimmed();
        } else if (code == u"99") {
            report.Trailer = lines[record.Line - 1].trimmed();
        } else if (code == u"02") {
            group = record;
        } else if (code == u"03") {
            account = record.At(1);
        } else if (code == u"16" && types.contains(record.At(1))) {
            if (const QString status = group.At(3); status == u"2" || status == u"4") // taken back, or only a test
                continue;
            static const QRegularExpression cents("^[+-]?\\d{0,15}$");
            if (!cents.match(record.At(2)).hasMatch())
                unreadable("amount", record.Line, record.At(2));
            if (!DateOf(group).isValid())
                unreadable("date", group.Line, group.At(4));
            const qsizetype next = ReferencesAt(record);
            report.Transactions.push_back({.Line = record.Line,
                                           .Type = record.At(1),
                                           .Amount = Cents(record.At(2)),
                                           .FundsType = record.At(3),
                                           .Account = account,
                                           .BankReference = record.At(next),
                                           .CustomerReference = record.At(next + 1),
                                           .Description = record.Fields.mid(next + 2).join(',').trimmed(),
                                           .AsOf = DateOf(group)});
        }
    }
    if (report.Trailer.isEmpty())
        throw Exception("The end of the file is missing. Please download it from the bank again.");
    return report;
}

std::vector<TPaidCheck> ReadPaidChecks(const QByteArray &file, const QString &layout)
{
    struct Place {
        int First, Length; // from 1
    };
    struct Layout {
        Place Number, Amount, Date;
    };
    static constexpr Layout S{.Number = {14, 10}, .Amount = {24, 12}, .Date = {36, 6}},
        D{.Number = {10, 10}, .Amount = {22, 10}, .Date = {32, 6}};
    const Layout *places = layout == u"S" ? &S : layout == u"D" ? &D : nullptr;
    std::vector<TPaidCheck> checks;
    for (const QString &line : LinesOf(file)) {
        const auto at = [&](Place place) { return line.mid(place.First - 1, place.Length).trimmed(); };
        TPaidCheck check{.Account = at({3, 7})};
        if (places) {
            check.Number = at(places->Number);
            check.Amount = Cents(at(places->Amount));
            check.IssueDate = at(places->Date);
            if (check.IssueDate.size() == 6)
                check.IssueDate.insert(4, u'/').insert(2, u'/');
        }
        checks.push_back(check);
    }
    return checks;
}
