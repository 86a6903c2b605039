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
    QStringList lines = QString::fromLatin1(file).split(u'\n');
    if (!lines.isEmpty() && lines.last().trimmed().isEmpty())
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

// How many fields tell when the money is available.
int AvailabilityFields(const QStringList &record)
{
    const QString funds = record.value(3).trimmed().toUpper();
    return funds == u"S" ? 3 : funds == u"V" ? 2 : funds == u"D" ? 1 + 2 * record.value(4).toInt() : 0;
}
} // namespace

TBankReport ReadBankReport(const QByteArray &file, const QStringList &types)
{
    const QStringList lines = LinesOf(file);
    if (!lines.value(0).trimmed().startsWith(u"01"))
        throw Exception("File format not supported");
    TBankReport report{.Lines = int(lines.size())};
    QString account;
    QDate asOf;
    bool continues = false; // the lines that follow belong to a kept transaction
    for (int i = 0; i < lines.size(); ++i) {
        const QString line = lines[i].trimmed();
        const QStringList record = WithoutSlash(line).split(u',');
        const QString code = record[0].trimmed();
        if (code == u"88") {
            if (continues) {
                QString &text = report.Transactions.back().Description;
                text = (text + ' ' + WithoutSlash(line.mid(3))).trimmed();
            }
            continue;
        }
        continues = false;
        if (code == u"01") {
            report.Header = line;
        } else if (code == u"99") {
            report.Trailer = line;
        } else if (code == u"02") {
            asOf = QDate::fromString("20" + record.value(4).trimmed(), "yyyyMMdd");
        } else if (code == u"03") {
            account = record.value(1).trimmed();
        } else if (code == u"16" && types.contains(record.value(1).trimmed())) {
            static const QRegularExpression cents("^[+-]?\\d*$");
            if (!cents.match(record.value(2).trimmed()).hasMatch())
                throw Exception(
                    QString("The amount on line %1 could not be read: %2").arg(i + 1).arg(record[2].trimmed()));
            const int next = 4 + AvailabilityFields(record);
            report.Transactions.push_back({.Line = i + 1,
                                           .Type = record[1].trimmed(),
                                           .Amount = Cents(record.value(2)),
                                           .FundsType = record.value(3).trimmed(),
                                           .Account = account,
                                           .BankReference = record.value(next).trimmed(),
                                           .CustomerReference = record.value(next + 1).trimmed(),
                                           .Description = record.mid(next + 2).join(',').trimmed(),
                                           .AsOf = asOf});
            continues = true;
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
    static constexpr Layout S{{14, 10}, {24, 12}, {36, 6}}, D{{10, 10}, {22, 10}, {32, 6}};
    const Layout *places = layout == u"S" ? &S : layout == u"D" ? &D : nullptr;
    std::vector<TPaidCheck> checks;
    for (QString line : LinesOf(file)) {
        line.remove(u'\r');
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
