#include "platform/net/CalendarServer.h"

#include "platform/net/Http.h"

#include <QTimeZone>
#include <QUrl>
#include <QXmlStreamReader>
#include <libical/ical.h>
#include <memory>

namespace
{
constexpr int Seconds = 20;
constexpr char MarkName[] = "X-KORVEL-MARK", BusyName[] = "X-MICROSOFT-CDO-BUSYSTATUS";

using Component = std::unique_ptr<icalcomponent, decltype(&icalcomponent_free)>;

// Long lines are to be folded (RFC 5545, 3.1). libical needs half a minute for one of 20 MB that isn't.
QByteArray Folded(const QByteArray &text)
{
    constexpr int longest = 1000;
    QByteArray folded;
    folded.reserve(text.size() + text.size() / longest * 3);
    int length = 0;
    for (const char each : text) {
        if (each == '\n')
            length = 0;
        else if (++length > longest) {
            folded += "\r\n ";
            length = 1;
        }
        folded += each;
    }
    return folded;
}

Component Parsed(const QByteArray &text)
{
    return {icalparser_parse_string(Folded(text).constData()), icalcomponent_free};
}

icalcomponent *EventOf(const Component &calendar)
{
    return calendar ? icalcomponent_isa(calendar.get()) == ICAL_VEVENT_COMPONENT
                          ? calendar.get()
                          : icalcomponent_get_first_component(calendar.get(), ICAL_VEVENT_COMPONENT)
                    : nullptr;
}

// ---- Times: the server has them with a zone, or without one for whoever looks

QDateTime Local(const icaltimetype &time)
{
    if (icaltime_is_null_time(time))
        return {};
    const QDate date(time.year, time.month, time.day);
    if (time.is_date)
        return date.startOfDay();
    if (time.zone)
        return QDateTime::fromSecsSinceEpoch(icaltime_as_timet_with_zone(time, time.zone));
    return {date, QTime(time.hour, time.minute, time.second)};
}

icaltimetype Universal(const QDateTime &time)
{
    return icaltime_from_timet_with_zone(time_t(time.toSecsSinceEpoch()), 0, icaltimezone_get_utc_timezone());
}

// ---- Reading

template <class F> void EachProperty(icalcomponent *component, icalproperty_kind kind, F work)
{
    for (icalproperty *property = icalcomponent_get_first_property(component, kind); property;
         property = icalcomponent_get_next_property(component, kind))
        work(property);
}

QString TextOf(icalcomponent *event, icalproperty_kind kind)
{
    const icalproperty *property = icalcomponent_get_first_property(event, kind);
    const char *text = property ? icalvalue_get_text(icalproperty_get_value(property)) : nullptr;
    return QString::fromUtf8(text);
}

bool Read(TCalendarEntry &entry)
{
    const Component calendar = Parsed(entry.Text);
    icalcomponent *event = EventOf(calendar);
    if (!event)
        return false;
    entry.Subject = TextOf(event, ICAL_SUMMARY_PROPERTY);
    entry.Comment = TextOf(event, ICAL_DESCRIPTION_PROPERTY);
    entry.Place = TextOf(event, ICAL_LOCATION_PROPERTY);
    EachProperty(event, ICAL_CATEGORIES_PROPERTY, [&](icalproperty *property) {
        entry.Categories << QString::fromUtf8(icalproperty_get_categories(property)).trimmed();
    });
    EachProperty(event, ICAL_ATTENDEE_PROPERTY, [&](icalproperty *property) {
        const QString address = QString::fromUtf8(icalproperty_get_attendee(property));
        if (address.startsWith("mailto:", Qt::CaseInsensitive))
            entry.Guests << address.mid(7).trimmed();
    });
    EachProperty(event, ICAL_X_PROPERTY, [&](icalproperty *property) {
        if (qstricmp(icalproperty_get_x_name(property), MarkName) == 0)
            entry.Mark = QString::fromUtf8(icalproperty_get_x(property));
    });
    entry.IsSeries = icalcomponent_count_properties(event, ICAL_RRULE_PROPERTY) > 0 ||
                     icalcomponent_count_properties(event, ICAL_RDATE_PROPERTY) > 0 ||
                     icalcomponent_count_components(calendar.get(), ICAL_VEVENT_COMPONENT) > 1;
    entry.Start = Local(icalcomponent_get_dtstart(event));
    entry.End = Local(icalcomponent_get_dtend(event));
    if (icalcomponent *alarm = icalcomponent_get_first_component(event, ICAL_VALARM_COMPONENT))
        if (icalproperty *trigger = icalcomponent_get_first_property(alarm, ICAL_TRIGGER_PROPERTY)) {
            const icaltriggertype when = icalproperty_get_trigger(trigger);
            if (icaltime_is_null_time(when.time))
                entry.Reminder = -icaldurationtype_as_int(when.duration) / 60;
        }
    return entry.Start.isValid();
}

// ---- Writing

void Remove(icalcomponent *component, icalproperty_kind kind)
{
    while (icalproperty *old = icalcomponent_get_first_property(component, kind)) {
        icalcomponent_remove_property(component, old);
        icalproperty_free(old);
    }
}

void Replace(icalcomponent *component, icalproperty *property)
{
    Remove(component, icalproperty_isa(property));
    icalcomponent_add_property(component, property);
}

void SetReminder(icalcomponent *event, const TCalendarEntry &entry)
{
    if (!entry.Reminder)
        return;
    icalcomponent *alarm = icalcomponent_new_valarm();
    icalcomponent_add_property(alarm, icalproperty_new_action(ICAL_ACTION_DISPLAY));
    icalcomponent_add_property(alarm, icalproperty_new_description(entry.Subject.toUtf8()));
    icaltriggertype trigger{};
    trigger.duration = icaldurationtype_from_int(-*entry.Reminder * 60);
    icalcomponent_add_property(alarm, icalproperty_new_trigger(trigger));
    icalcomponent_add_component(event, alarm);
}

icalproperty *OwnProperty(const char *name, const QByteArray &value)
{
    icalproperty *property = icalproperty_new_x(value);
    icalproperty_set_x_name(property, name);
    return property;
}

void SetMark(icalcomponent *event, const QString &mark)
{
    icalproperty *old = nullptr;
    EachProperty(event, ICAL_X_PROPERTY, [&](icalproperty *property) {
        if (qstricmp(icalproperty_get_x_name(property), MarkName) == 0)
            old = property;
    });
    if (old) {
        icalcomponent_remove_property(event, old);
        icalproperty_free(old);
    }
    if (!mark.isEmpty())
        icalcomponent_add_property(event, OwnProperty(MarkName, mark.toUtf8()));
}

Component NewCalendar(const QString &name, const TCalendarEntry &entry)
{
    Component calendar(icalcomponent_new_vcalendar(), icalcomponent_free);
    icalcomponent_add_property(calendar.get(), icalproperty_new_version("2.0"));
    icalcomponent_add_property(calendar.get(), icalproperty_new_prodid("-//Korvel//Calendar//EN"));
    icalcomponent *event = icalcomponent_new_vevent();
    icalcomponent_add_component(calendar.get(), event);
    icalcomponent_add_property(event, icalproperty_new_uid(name.toUtf8()));
    icalcomponent_add_property(event, icalproperty_new_transp(ICAL_TRANSP_OPAQUE)); // the user is away meanwhile
    icalcomponent_add_property(event, OwnProperty(BusyName, "OOF"));
    SetReminder(event, entry);
    return calendar;
}

QByteArray Text(const Component &calendar, const TCalendarEntry &entry)
{
    icalcomponent *event = EventOf(calendar);
    if (Local(icalcomponent_get_dtstart(event)) != entry.Start || // else it keeps its zone
        Local(icalcomponent_get_dtend(event)) != entry.End) {
        Remove(event, ICAL_DURATION_PROPERTY); // other programs write that in place of an end
        Replace(event, icalproperty_new_dtstart(Universal(entry.Start)));
        Replace(event, icalproperty_new_dtend(Universal(entry.End)));
    }
    SetMark(event, entry.Mark);
    Replace(event, icalproperty_new_dtstamp(Universal(QDateTime::currentDateTime())));
    Replace(event, icalproperty_new_summary(entry.Subject.toUtf8()));
    Replace(event, icalproperty_new_description(entry.Comment.toUtf8()));
    Replace(event, icalproperty_new_location(entry.Place.toUtf8()));
    // libical parts categories at each comma, and writes that of "Meeting, John" like the others. It forgets
    // semicolons.
    constexpr char comma = '\x1f', semicolon = '\x1e';
    QStringList categories = entry.Categories;
    categories.replaceInStrings(",", QString(QChar(comma))).replaceInStrings(";", QString(QChar(semicolon)));
    Replace(event, icalproperty_new_categories(categories.join(',').toUtf8()));
    return QByteArray(icalcomponent_as_ical_string(calendar.get())).replace(comma, "\\,").replace(semicolon, "\\;");
}

QString QueryOf(QDate from, QDate to)
{
    return QString(R"(<?xml version="1.0" encoding="utf-8"?>
<C:calendar-query xmlns:D="DAV:" xmlns:C="urn:ietf:params:xml:ns:caldav"><D:prop><D:getetag/><C:calendar-data/></D:prop>
<C:filter><C:comp-filter name="VCALENDAR"><C:comp-filter name="VEVENT"><C:time-range start="%1T000000Z" end="%2T000000Z"/>
</C:comp-filter></C:comp-filter></C:filter></C:calendar-query>)")
        .arg(from.toString("yyyyMMdd"), to.toString("yyyyMMdd"));
}
} // namespace

CalendarServer::CalendarServer(const QString &address, const QString &userName, const QString &password)
    : FAddress(address.trimmed()), FUserName(userName), FPassword(password)
{
    if (!FAddress.endsWith('/'))
        FAddress += '/';
}

HttpResponse CalendarServer::Send(HttpRequest request) const
{
    request.UserName = FUserName;
    request.Password = FPassword;
    request.TimeoutSeconds = Seconds;
    const HttpResponse answer = HttpSend(request);
    if (answer.Ok())
        return answer;
    const QString host = QUrl(FAddress).host();
    if (answer.Status == 401 || answer.Status == 403)
        throw ECalendar(host + " does not give you access to this calendar.");
    if (answer.Status == 412)
        throw ECalendar("The appointment has since been changed elsewhere.");
    throw ECalendar(QString("%1 rejected the calendar request (%2).").arg(host).arg(answer.Status));
}

std::vector<TCalendarEntry> CalendarServer::Entries(QDate from, QDate to) const
{
    const HttpResponse answer = Send({.Url = FAddress,
                                      .Body = QueryOf(from, to).toUtf8(),
                                      .ContentType = "application/xml; charset=utf-8",
                                      .Headers = {"Depth: 1"},
                                      .Method = "REPORT"});
    const QUrl here(FAddress);
    std::vector<TCalendarEntry> entries;
    QXmlStreamReader xml(answer.Body);
    bool isList = false;
    TCalendarEntry entry;
    while (!xml.atEnd()) {
        const auto token = xml.readNext();
        if (token == QXmlStreamReader::EndElement && xml.name() == u"response") {
            const QUrl file = here.resolved(QUrl(entry.File));
            entry.File = file.toString(QUrl::FullyEncoded);
            // The login goes nowhere else, whatever the answer says.
            if (file.host() == here.host() && file.port() == here.port() && file.scheme() == here.scheme() &&
                Read(entry))
                entries.push_back(std::move(entry));
        }
        if (token != QXmlStreamReader::StartElement)
            continue;
        isList = isList || xml.name() == u"multistatus";
        if (xml.name() == u"response")
            entry = {};
        else if (xml.name() == u"href" && entry.File.isEmpty())
            entry.File = xml.readElementText().trimmed();
        else if (xml.name() == u"getetag")
            entry.Version = xml.readElementText().trimmed().toUtf8();
        else if (xml.name() == u"calendar-data")
            entry.Text = xml.readElementText().toUtf8();
    }
    if (!isList || xml.hasError())
        throw ECalendar(here.host() + " did not return a calendar. Please check its address.");
    return entries;
}

void CalendarServer::Write(TCalendarEntry &entry, const QString &condition) const
{
    entry.Version = Send({.Url = entry.File,
                          .Body = entry.Text,
                          .ContentType = "text/calendar; charset=utf-8",
                          .Headers = {condition},
                          .Method = "PUT"})
                        .ETag;
}

void CalendarServer::Add(const QString &name, TCalendarEntry &entry) const
{
    entry.File = FAddress + name + ".ics";
    entry.Text = Text(NewCalendar(name, entry), entry);
    Write(entry, "If-None-Match: *");
}

void CalendarServer::Change(TCalendarEntry &entry) const
{
    entry.Text = Text(Parsed(entry.Text), entry);
    Write(entry, "If-Match: " + QString::fromLatin1(entry.Version));
}

void CalendarServer::Delete(const TCalendarEntry &entry) const
{
    Send({.Url = entry.File, .Headers = {"If-Match: " + QString::fromLatin1(entry.Version)}, .Method = "DELETE"});
}

void CalendarServer::Delete(const QString &name) const
{
    HttpRequest read{.Url = FAddress + name + ".ics", .UserName = FUserName, .Password = FPassword};
    read.TimeoutSeconds = Seconds;
    if (const HttpResponse stored = HttpSend(read); stored.Ok())
        Delete({.File = read.Url, .Version = stored.ETag});
}
