#pragma once

#include "foundation/values/DateTime.h"

#include <QString>
#include <optional>
#include <vector>

// An appointment as the calendar, the reminders and the exchange with the e-mail program hold it.
struct TAppItem {
    QString AgID = "0000000"; // its key in Planner
    QString HistoryKey, FUserOwner, EventCode, Hint, Subject, Comment;
    QString Text; // whom it is about, a line for each
    DateTime AppStDt, AppAlarm;
    QTime Duration{0, 0};
    bool IsManaged = false; // kept as a task when it is deleted from the calendar
    bool Completed = false;

    int DurationInMinutes() const;
    void SetDuration(int minutes); // a whole day counts as none
    void AdjustDuration();         // it ends on its own day, by 23:59
};

// Appointments in the order of their time. In front of those of a day stands an entry for the day itself.
class TAppList
{
public:
    int AddListAppointment(const TAppItem &item);          // the position of its copy
    int FindAppointment(const QString &plannerKey) const;  // -1 when there is none
    const TAppItem *GetAppItemAtIndex(int position) const; // none for a day
    const QString &TextAt(int position) const { return FEntries.at(std::size_t(position)).Text; }
    int Count() const { return int(FEntries.size()); }
    void ZapList() { FEntries.clear(); }
    static QString DateFormat(QDate date); // "2026/12/31"

private:
    struct Entry {
        QString Text;
        std::optional<TAppItem> Item;
    };
    int Insert(Entry entry);
    std::vector<Entry> FEntries;
};

// The appointments of a month and those that still have a reminder; of one user, or of all for "*".
std::vector<TAppItem> AppointmentsOfMonth(QDate month, const QString &user);
