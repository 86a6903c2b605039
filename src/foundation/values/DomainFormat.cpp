#include "foundation/values/DomainFormat.h"

#include "foundation/values/Currency.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/Exception.h"

#include <QHash>
#include <QRegularExpression>
#include <algorithm>

namespace
{
bool HoldsOnlyDigits(QStringView text)
{
    return std::all_of(text.begin(), text.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
}

using Routine = QString (*)(const QString &);

const QHash<QString, Routine> &Routines()
{
    static const QHash<QString, Routine> routines = {
        {"MONEY", DomainFormatMoney},
        {"PHONE", DomainFormatPhone},
        {"PHONEEXT", DomainFormatPhoneExt},
        {"PHONEEXT5", DomainFormatPhoneExt},
        {"FLOAT2", DomainFormatFloat2},
        {"UNITS", DomainFormatUnits},
        {"SSN", DomainFormatSSN},
        {"NOBLANK", DomainFormatNoBlank},
        {"YESBLANK", DomainFormatYesBlank},
        {"TBYESBLANK", DomainFormatYesBlank},
        {"YESNO", DomainFormatYesNo},
        {"NUMBER", DomainFormatNumber},
        {"HIDE235900", DomainFormatHideTime},
        {"TIME", DomainFormatTime},
        {"DEVELOP", [](const QString &text) { return text; }},
        {"MONTH", YearMonthtoMonthYear},
        {"MARK", [](const QString &text) { return text; }}, // drawn as a box
    };
    return routines;
}

} // namespace

void DomainFormat(const QString &domain, QString &text)
{
    DomainFormatEx(domain, text, false);
}

void DomainFormatEx(const QString &domain, QString &text, bool enableCheckBox)
{
    if (domain.isEmpty() || domain == u"HIDDEN" || domain == u"TBSELECT" || domain == u"AVAILABLE" ||
        (domain == u"TBYESBLANK" && !enableCheckBox))
        return;
    const Routine routine = Routines().value(domain.toUpper());
    if (!routine)
        throw EAbort(QStringLiteral("Unknown grid domain format \"%1\"").arg(domain));
    text = routine(text);
}

QString DomainFormatMoney(const QString &text)
{
    const QString trimmed = text.trimmed();
    if (trimmed.isEmpty())
        return QStringLiteral("$0.00");
    const std::optional<Currency> amount = Currency::FromText(trimmed);
    if (!amount)
        throw EConvertError(QStringLiteral("'%1' is not a valid amount").arg(trimmed));
    return FormatNumber(QStringLiteral("$,0.00;($,0.00)"), *amount);
}

QString DomainFormatPhone(const QString &text)
{
    if (text.size() < 10 || !HoldsOnlyDigits(QStringView(text).left(10)))
        return text;
    return QStringLiteral("(%1) %2-%3").arg(text.left(3), text.mid(3, 3), text.mid(6, 4));
}

QString DomainFormatPhoneExt(const QString &text)
{
    if (text.trimmed().isEmpty())
        return {};
    const QString extension = text.mid(10).trimmed();
    return DomainFormatPhone(text.left(10)) + (extension.isEmpty() ? QString() : QStringLiteral(" x") + extension);
}

QString DomainFormatFloat2(const QString &text)
{
    const std::optional<Currency> amount = Currency::FromText(text);
    return amount ? FormatNumber(QStringLiteral(",0.00"), *amount) : text.trimmed();
}

QString DomainFormatUnits(const QString &text)
{
    const std::optional<Currency> units = Currency::FromText(text);
    return units ? FormatNumber(QStringLiteral(",0.00##"), *units) : text.trimmed();
}

QString DomainFormatSSN(const QString &text)
{
    if (text.size() != 9 || !HoldsOnlyDigits(text))
        return text;
    return QStringLiteral("%1-%2-%3").arg(text.left(3), text.mid(3, 2), text.mid(5));
}

QString DomainFormatNoBlank(const QString &text)
{
    return JexStrToInt(text) == 0 ? QStringLiteral("No") : QString();
}

QString DomainFormatYesBlank(const QString &text)
{
    return JexStrToInt(text) != 0 ? QStringLiteral("Yes") : QString();
}

QString DomainFormatYesNo(const QString &text)
{
    return YesNoString(JexStrToInt(text) != 0);
}

QString DomainFormatNumber(const QString &text)
{
    return JexIntToStr(JexStrToInt(text));
}

QString DomainFormatHideTime(const QString &text)
{
    const std::optional<DateTime> when = ReadDateTime(text);
    if (!when || when->Time().hour() != 23 || when->Time().minute() != 59)
        return text;
    return FormatDateTime(QStringLiteral("mm/dd/yyyy"), *when);
}

QString DomainFormatTime(const QString &text)
{
    const std::optional<DateTime> when = ReadDateTime(text);
    const std::optional<QTime> time = when ? when->Time() : ReadTime(text);
    return time ? FormatDateTime(QStringLiteral("hh:nn AM/PM"), {QDate(2000, 1, 1), *time}) : QString();
}

std::optional<QString> ReadPhone(const QString &text)
{
    static const QRegularExpression marks(
        QStringLiteral(R"([\s().\-/\p{Pd}\p{Cf}]+)")); // dashes and marks of web pages, too
    static const QRegularExpression number(QStringLiteral("^(?:\\+?1)?([0-9]{10})$|^([0-9]{7})$"));
    const auto match = number.match(QString(text).remove(marks));
    return match.hasMatch() ? std::optional(match.captured(1) + match.captured(2)) : std::nullopt;
}
