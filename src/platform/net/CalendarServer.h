#pragma once

#include "platform/Exception.h"

#include <QDateTime>
#include <QStringList>
#include <optional>
#include <vector>

// The calendar server refused something, or gives no calendar.
class ECalendar : public Exception
{
    using Exception::Exception;
};

// An appointment as the server keeps it for every program and telephone that shows the same calendar.
struct TCalendarEntry {
    QString File;       // its address on the server
    QByteArray Version; // which state of it this is: a change made elsewhere meanwhile is never overwritten
    QByteArray Text;    // as it came: what other programs have put there stays

    QString Subject, Comment, Place;
    QStringList Categories;
    QDateTime Start, End;        // local time
    std::optional<int> Reminder; // minutes before the start
    QStringList Guests;          // e-mail addresses; read only
    QString Mark;                // the program's own note, which nobody sees
    bool IsSeries = false;       // it repeats: its times are those of its first day

    bool Has(const QString &category) const { return Categories.contains(category, Qt::CaseInsensitive); }
};

// A calendar that is reached by CalDAV: https://cloud.example.com/calendars/ruth/work/. Every call raises EHttp when
// the server doesn't answer.
class CalendarServer
{
public:
    CalendarServer(const QString &address, const QString &userName, const QString &password);

    std::vector<TCalendarEntry> Entries(QDate from, QDate to) const; // may run beside the windows
    void Add(const QString &name, TCalendarEntry &entry) const; // "korvel-00000012"; raises when it is there already
    void Change(TCalendarEntry &entry) const;                   // raises when it was changed elsewhere meanwhile
    void Delete(const TCalendarEntry &entry) const;             // the same
    void Delete(const QString &name) const; // one that was added by this name, when it is still there

private:
    void Write(TCalendarEntry &entry, const QString &condition) const;
    struct HttpResponse Send(struct HttpRequest request) const;
    QString FAddress, FUserName, FPassword;
};
