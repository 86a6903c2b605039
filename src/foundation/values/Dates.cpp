#include "foundation/values/Dates.h"

#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/Exception.h"

#include <QRegularExpression>

const char *const WeekDayNames[7] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

namespace
{
bool IsBlankDate(const QString &trimmed)
{
    return trimmed.isEmpty() || trimmed == QLatin1String(TRIMMED_NULL_DATE) ||
           trimmed == QLatin1String(TRIMMED_NULL_DATE_TIME);
}

} // namespace

QDate JexStrToDate(const QString &text, QDate byDefault)
{
    const QString trimmed = text.trimmed();
    if (IsBlankDate(trimmed))
        return byDefault;
    if (const auto date = ReadDate(trimmed))
        return *date;
    return ReadDate(GetFirstToken(trimmed, QStringLiteral(" "))).value_or(byDefault);
}

DateTime JexStrToDateTime(const QString &text, const DateTime &byDefault)
{
    return ReadDateTime(text).value_or(byDefault);
}

QTime JexStrToTime(const QString &text, QTime byDefault)
{
    return ReadTime(text).value_or(byDefault);
}

QDate NearDate(const QString &text)
{
    const QDate today = Today(), date = JexStrToDate(text);
    if (!date.isValid() || text.trimmed().count(u'/') != 1)
        return date;
    return std::ranges::min({date.addYears(-1), date, date.addYears(1)}, {},
                            [&](QDate near) { return std::abs(near.daysTo(today)); });
}

QDate JexStrToDate2(const QString &text)
{
    const auto date = ReadDate(text);
    if (!date)
        throw EConvertError(QStringLiteral("'%1' is not a valid date").arg(text));
    return *date;
}

DateTime JexStrToDateTime2(const QString &text)
{
    const auto when = ReadDateTime(text);
    if (!when)
        throw EConvertError(QStringLiteral("'%1' is not a valid date and time").arg(text));
    return *when;
}

bool InvalidDate(const QString &text, bool withTime)
{
    static const QDate first = *ReadDate(QLatin1String(MIN_DATE));
    static const QDate last = *ReadDate(QLatin1String(MAX_DATE));
    const QDate date = withTime ? ReadDateTime(text).value_or(DateTime()).Date() : ReadDate(text).value_or(QDate());
    return !date.isValid() || date < first || date > last;
}

bool ValidDateStr(const QString &text)
{
    return !InvalidDate(text);
}

QTime TimeOfHalfDay(const QString &text)
{
    static const QRegularExpression fullHour("^(\\d{1,2}) *: *(?=[ap])", QRegularExpression::CaseInsensitiveOption);
    const QString whole = text.trimmed().replace(fullHour, "\\1:00 ");
    const QTime time = ReadTime(whole).value_or(QTime());
    return time.hour() > 12 || (time.isValid() && whole.back().isLetter()) ? time : QTime();
}

int CompareDates(const QString &start, const QString &end)
{
    if (InvalidDate(start) || InvalidDate(end))
        return -1;
    const QDate first = *ReadDate(start);
    const QDate second = *ReadDate(end);
    return second < first ? 2 : second == first ? 0 : -1;
}

bool ValidMonthYear(const QString &text)
{
    const QString digits = ZapCharacter(text, u'/');
    if (digits.trimmed().isEmpty())
        return true;
    return digits.size() == 6 && ValidDateStr(digits.left(2) + QStringLiteral("/01/") + digits.mid(2));
}

QString YearMonthtoMonthYear(const QString &text)
{
    const qsizetype dash = text.indexOf(u'-');
    const qsizetype separator = dash >= 0 ? dash : text.indexOf(u'/');
    if (separator < 0)
        return text;
    const QString month = JexIntToStr(JexStrToInt(text.mid(separator + 1)));
    return separator < 4 ? month : month + u'/' + text.mid(separator - 4, 4);
}

QString YearMask()
{
    return QStringLiteral("9999");
}

QString SystemDateMask()
{
    return QStringLiteral("!99/99/%1;1; ").arg(YearMask());
}

int DaysInMonth(int year, int month)
{
    return QDate(year, month, 1).daysInMonth();
}

QDate DecDay(int count, QDate date)
{
    return date.addDays(-qint64(count));
}

QDate IncADay(QDate date)
{
    return date.addDays(1);
}

DateTime IncTime(int minutes, const DateTime &when)
{
    return when.AddMinutes(minutes);
}

int CurrentYear()
{
    return Today().year();
}

QDate Workday(QDate date)
{
    return date.dayOfWeek() > Qt::Friday ? date.addDays(8 - date.dayOfWeek()) : date;
}

// The Federal Reserve's holidays. One that falls on a Sunday is kept on Monday, one on a Saturday not at all.
static bool IsBankHoliday(QDate date)
{
    const auto hasDay = [](QDate day) {
        return QStringList{"1/1", "6/19", "7/4", "11/11", "12/25"}.contains(day.toString("M/d"));
    };
    const int month = date.month(), week = (date.day() + 6) / 7; // the month's first Monday is in week 1
    switch (date.dayOfWeek()) {
    case Qt::Monday:
        return hasDay(date.addDays(-1)) || hasDay(date) || (month == 1 && week == 3) || (month == 2 && week == 3) ||
               (month == 5 && date.day() > 24) || (month == 9 && week == 1) || (month == 10 && week == 2);
    case Qt::Thursday:
        return hasDay(date) || (month == 11 && week == 4);
    default:
        return hasDay(date);
    }
}

QDate Bankday(QDate date)
{
    date = Workday(date);
    return IsBankHoliday(date) ? Bankday(date.addDays(1)) : date;
}

QDate Today()
{
    return QDate::currentDate();
}

QString TodayMMDDYYYY(const QString &format)
{
    return FormatDateTime(format, DateTime::Now());
}
