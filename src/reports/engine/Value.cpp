#include "reports/engine/Value.h"

#include "foundation/values/Formats.h"

#include <QRegularExpression>
#include <QStringList>

Value Value::Read(const QString &text, Kind kind)
{
    const QString trimmed = text.trimmed();
    if (trimmed.isEmpty())
        return kind == Text && !text.isNull() ? Value(text) : Value();
    switch (kind) {
    case Missing:
        return {};
    case Text:
        return Value(text);
    case YesNo:
        return Value(trimmed.compare("false", Qt::CaseInsensitive) != 0 &&
                     trimmed.compare("no", Qt::CaseInsensitive) != 0 && trimmed != "0");
    case Number:
    case Money: {
        const auto figure = Decimal::FromText(QString(trimmed).remove(u','));
        if (!figure)
            throw EReportError(QString("\"%1\" is not a number.").arg(text));
        return {*figure, kind};
    }
    case Moment: {
        static const QRegularExpression ordered(R"(^(\d{4})[-,](\d{1,2})[-,](\d{1,2})(?:[ T](.*))?$)");
        const auto match = ordered.match(trimmed);
        const std::optional<DateTime> when =
            match.hasMatch()
                ? DateTime(QDate(match.captured(1).toInt(), match.captured(2).toInt(), match.captured(3).toInt()),
                           ReadTime(match.captured(4)).value_or(QTime(0, 0)))
                : ReadDateTime(trimmed);
        if (!when || when->IsNull())
            throw EReportError(QString("\"%1\" is not a date.").arg(text));
        return Value(*when);
    }
    }
    return {};
}

QString WriteValue(const Value &value, Format format)
{
    switch (value.What) {
    case Value::Missing:
        return {};
    case Value::Text:
        return value.Letters;
    case Value::YesNo:
        return value.IsTrue() ? QStringLiteral("Yes") : QStringLiteral("No");
    case Value::Moment:
        switch (format) {
        case Format::Time:
            return FormatDateTime(QStringLiteral("h:nn AM/PM"), value.When);
        case Format::DateAndTime:
            return FormatDateTime(QStringLiteral("m/d/yyyy h:nn AM/PM"), value.When);
        default:
            return DateText(value.When.Date());
        }
    case Value::Number:
    case Value::Money:
        break;
    }
    switch (format) {
    case Format::Money:
        return FormatNumber(QStringLiteral(",0.00"), value.Figure);
    case Format::Hours: // times the rate they give the amount
    case Format::Rate:
        return FormatNumber(QStringLiteral(",0.00##"), value.Figure);
    case Format::Percent:
        return FormatNumber(QStringLiteral("0.00"), value.Figure) + u'%';
    case Format::Number:
        return FormatNumber(QStringLiteral(",0.####"), value.Figure);
    default:
        return value.What == Value::Money ? FormatNumber(QStringLiteral(",0.00"), value.Figure)
                                          : value.Figure.ToString();
    }
}

QString WriteValue(const Value &value, const QString &mask)
{
    if (value.What == Value::Moment)
        return FormatDateTime(mask, value.When);
    return value.IsFigure() ? FormatNumber(mask, value.Figure) : WriteValue(value);
}

namespace
{
QString BelowThousand(int number)
{
    static const char *const small[] = {
        "",    "One",    "Two",    "Three",    "Four",     "Five",    "Six",     "Seven",     "Eight",    "Nine",
        "Ten", "Eleven", "Twelve", "Thirteen", "Fourteen", "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen"};
    static const char *const tens[] = {"",      "",      "Twenty",  "Thirty", "Forty",
                                       "Fifty", "Sixty", "Seventy", "Eighty", "Ninety"};
    QStringList words;
    if (number >= 100)
        words << small[number / 100] << QStringLiteral("Hundred");
    number %= 100;
    if (number >= 20)
        words << (number % 10 ? QString(tens[number / 10]) + u'-' + small[number % 10] : QString(tens[number / 10]));
    else if (number)
        words << small[number];
    return words.join(u' ');
}
} // namespace

QString AmountInWords(Decimal amount)
{
    const QString text = amount.Abs().ToString(2);
    const qlonglong whole = text.section(u'.', 0, 0).toLongLong();
    QStringList words;
    if (amount.IsNegative())
        words << QStringLiteral("Minus");
    if (!whole)
        words << QStringLiteral("Zero");
    constexpr std::pair<qlonglong, const char *> scales[] = {
        {1'000'000'000, "Billion"}, {1'000'000, "Million"}, {1'000, "Thousand"}, {1, ""}};
    for (const auto &[scale, name] : scales)
        if (const int part = int(whole / scale % 1000))
            words << BelowThousand(part) << (scale > 1 ? QStringList{QString(name)} : QStringList());
    return words.join(u' ') + QStringLiteral(" and ") + text.section(u'.', 1) + QStringLiteral("/100");
}
