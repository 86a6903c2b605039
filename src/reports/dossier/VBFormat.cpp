#include "reports/dossier/VBFormat.h"

#include "foundation/values/Formats.h"

#include <QRegularExpression>
#include <cmath>

double VBVal(const QString &text)
{
    static const QRegularExpression number(R"(^[+-]?(\d+\.?\d*|\.\d+)([Ee][+-]?\d+)?)"), blanks(R"(\s+)");
    return number.match(QString(text).remove(blanks)).captured().toDouble();
}

QString VBStrStr(double value)
{
    return (value < 0 ? "" : " ") + QString::number(value, 'g', 15);
}

int VBInStr(int start, const QString &text, const QString &part)
{
    if (start < 1 || start > text.size())
        return 0;
    return part.isEmpty() ? start : int(text.indexOf(part, start - 1)) + 1;
}

bool VBIsDate(const QString &text)
{
    return ReadDateTime(text).has_value();
}

namespace
{
// How many of these letters the format holds that no backslash makes plain text.
int Count(const QString &format, const char *letters)
{
    int count = 0;
    for (qsizetype i = 0; i < format.size(); ++i)
        if (format[i] == u'\\')
            ++i;
        else if (QLatin1String(letters).contains(format[i]))
            ++count;
    return count;
}

QString FormatFigure(double value, QString format)
{
    static const QRegularExpression escaped(R"(\\(.))"), exponent(R"(([Ee])([+-])(0+))"),
        thousands(R"((?<=[#0])(,+)(?=\.|$))"); // behind the last digit each comma divides
    if (Count(format, "%"))
        value *= 100;
    if (const auto match = thousands.match(format); match.hasMatch()) {
        value /= std::pow(1000, match.capturedLength());
        format.remove(match.capturedStart(), match.capturedLength());
    }
    format.replace(escaped, R"('\1')");
    if (const auto match = exponent.match(format); match.hasMatch()) {
        const int digits = std::max(1, Count(format.section(u'.', 0, 0).left(match.capturedStart()), "#0"));
        const int power = value == 0 ? 0 : int(std::floor(std::log10(std::abs(value)))) - digits + 1;
        value /= std::pow(10, power);
        const QString sign = power < 0 ? "-" : match.captured(2) == "+" ? "+" : "";
        format.replace(match.capturedStart(), match.capturedLength(),
                       '\'' + match.captured(1) + sign +
                           QString::number(std::abs(power)).rightJustified(match.capturedLength(3), u'0') + '\'');
    }
    return FormatNumber(format, Decimal::FromDouble(value));
}

// Each "@" and "&" takes a letter; where none is left, "@" is a blank.
QString FormatText(QString value, const QString &format)
{
    const bool upper = Count(format, ">"), lower = Count(format, "<");
    if (upper != lower)
        value = upper ? value.toUpper() : value.toLower();
    const int places = Count(format, "@&");
    const QString letters = Count(format, "!") ? value.left(places).leftJustified(places, QChar::Null)
                                               : value.right(places).rightJustified(places, QChar::Null);
    QString text;
    qsizetype next = 0;
    bool quoted = false;
    for (qsizetype i = 0; i < format.size(); ++i) {
        const QChar c = format[i];
        if (c == u'"')
            quoted = !quoted;
        else if (quoted)
            text += c;
        else if (c == u'\\')
            text += format.mid(++i, 1);
        else if (c == u'@' || c == u'&')
            if (const QChar letter = letters.at(next++); !letter.isNull() || c == u'@')
                text += letter.isNull() ? QChar(u' ') : letter;
    }
    return text;
}

struct Named {
    const char *Name, *Mask;
};
constexpr Named Figures[] = {
    {"Currency", "$,0.00;($,0.00)"}, {"Fixed", "0.00"}, {"Standard", ",0.00"}, {"Percent", "0.00%"}};
constexpr Named Moments[] = {{"General Date", "c"},          {"Long Date", "dddd mmmm d, yyyy"},
                             {"Medium Date", "d-mmm-yy"},    {"Short Date", "m/d/yyyy"},
                             {"Long Time", "h:nn:ss AM/PM"}, {"Medium Time", "h:nn AM/PM"},
                             {"Short Time", "h:nn"}};
} // namespace

QString VBFormatStr(const QString &value, const QString &format)
{
    const auto is = [&](const char *name) { return format.compare(QLatin1String(name), Qt::CaseInsensitive) == 0; };
    const double figure = VBVal(value);
    const auto moment = [&](const QString &mask) {
        return FormatDateTime(mask, ReadDateTime(value).value_or(DateTime()));
    };
    if (format.isEmpty())
        return value;
    for (const char *words : {"Yes/No", "True/False", "On/Off"})
        if (is(words))
            return QString(words).split(u'/')[figure == 0];
    if (is("General Number"))
        return QString::number(figure, 'g', 15);
    if (is("Scientific"))
        return QString::number(figure, 'e', 3);
    for (const auto &[name, mask] : Figures)
        if (is(name))
            return FormatFigure(figure, mask);
    for (const auto &[name, mask] : Moments)
        if (is(name))
            return moment(mask);
    if (Count(format, "#$%()+,-.0Ee"))
        return FormatFigure(figure, format);
    if (Count(format, "CDHMNPQSTWYcdhmnpqstwy"))
        return moment(format);
    if (Count(format, "!&<>@"))
        return FormatText(value, format);
    throw EVBFormatError("VBFormatStr - Invalid format string");
}
