#include "foundation/values/DateTime.h"

#include <QDateTime>

namespace
{
constexpr qint64 MillisecondsOfADay = 86'400'000;

} // namespace

DateTime DateTime::Now()
{
    const QDateTime now = QDateTime::currentDateTime();
    return {now.date(), now.time()};
}

DateTime DateTime::AddMilliseconds(qint64 milliseconds) const
{
    if (IsNull())
        return {};
    qint64 ofDay = FTime.msecsSinceStartOfDay() + milliseconds % MillisecondsOfADay;
    qint64 days = milliseconds / MillisecondsOfADay;
    if (ofDay < 0) {
        ofDay += MillisecondsOfADay;
        --days;
    } else if (ofDay >= MillisecondsOfADay) {
        ofDay -= MillisecondsOfADay;
        ++days;
    }
    return {FDate.addDays(days), QTime::fromMSecsSinceStartOfDay(int(ofDay))};
}

qint64 DateTime::MillisecondsTo(const DateTime &later) const
{
    if (IsNull() || later.IsNull())
        return 0;
    return FDate.daysTo(later.FDate) * MillisecondsOfADay + FTime.msecsTo(later.FTime);
}

std::strong_ordering operator<=>(const DateTime &a, const DateTime &b)
{
    if (a.IsNull() || b.IsNull())
        return !a.IsNull() <=> !b.IsNull();
    if (a.FDate != b.FDate)
        return a.FDate.toJulianDay() <=> b.FDate.toJulianDay();
    return a.FTime.msecsSinceStartOfDay() <=> b.FTime.msecsSinceStartOfDay();
}
