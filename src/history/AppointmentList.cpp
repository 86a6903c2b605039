#include "history/AppointmentList.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"

static int WholeMinutes(QTime time)
{
    return time.hour() * 60 + time.minute() + (time.second() >= 30 ? 1 : 0);
}

// ---- An appointment

int TAppItem::DurationInMinutes() const
{
    return WholeMinutes(Duration);
}

void TAppItem::SetDuration(int minutes)
{
    Duration = QTime(minutes / 60 % 24, minutes % 60);
}

void TAppItem::AdjustDuration()
{
    constexpr int lastMinute = 24 * 60 - 1;
    const int start = WholeMinutes(AppStDt.Time());
    int length = DurationInMinutes();
    if (length + start > lastMinute)
        length = lastMinute - start;
    if (length < 0) {
        AppStDt = {AppStDt.Date(), QTime(23, 55)};
        length = 4;
    }
    SetDuration(length);
}

// ---- The list

QString TAppList::DateFormat(QDate date)
{
    return FormatDateTime("yyyy/mm/dd", date);
}

int TAppList::Insert(Entry entry)
{
    const auto place = std::ranges::upper_bound(FEntries, entry.Text, {}, &Entry::Text);
    return int(FEntries.insert(place, std::move(entry)) - FEntries.begin());
}

int TAppList::AddListAppointment(const TAppItem &item)
{
    const QString day = DateFormat(item.AppStDt.Date());
    if (std::ranges::find(FEntries, day, &Entry::Text) == FEntries.end())
        Insert({day, {}});
    TAppItem copy = item;
    if (copy.AgID.isEmpty())
        copy.AgID = "00000000";
    return Insert({FormatDateTime("yyyy/mm/dd, hh:nn", item.AppStDt) + '=' + DateTimeText(item.AppStDt) + '#' +
                       TimeText(item.Duration),
                   std::move(copy)});
}

int TAppList::FindAppointment(const QString &plannerKey) const
{
    const auto found = std::ranges::find_if(
        FEntries, [&](const Entry &entry) { return entry.Item && entry.Item->AgID == plannerKey; });
    return found == FEntries.end() ? -1 : int(found - FEntries.begin());
}

const TAppItem *TAppList::GetAppItemAtIndex(int position) const
{
    if (position < 0 || position >= Count() || !FEntries[std::size_t(position)].Item)
        return nullptr;
    return &*FEntries[std::size_t(position)].Item;
}

// ---- Reading

static DateTime Moment(const QString &date, const QString &time)
{
    const auto day = ReadDate(date);
    return day ? DateTime(*day, ReadTime(time).value_or(QTime(0, 0))) : DateTime();
}

static TAppItem ItemOf(const TNamedRow &row)
{
    TAppItem item{.AgID = row.Text("PlannerKey"),
                  .HistoryKey = row.Text("HistoryKey"),
                  .FUserOwner = row.Text("UserOwner"),
                  .EventCode = row.Text("EventCode"),
                  .Hint = row.Text("Hint"),
                  .Subject = row.Text("Subject"),
                  .Comment = row.Text("Comment"),
                  .AppStDt = Moment(row.Text("StartDate"), row.Text("StartTime")),
                  .AppAlarm = Moment(row.Text("AlarmDate"), row.Text("AlarmTime")),
                  .IsManaged = row.Flag("IsManaged"),
                  .Completed = row.Flag("IsCompleted")};
    item.SetDuration(std::min(int(row.Number("DurationMinutes")), 24 * 60 - 1));
    for (const char *kind : {"Employee", "Customer", "Contact"})
        if (const QString name = row.Text(kind); !name.isEmpty())
            item.Text += QLatin1StringView(kind) + ": " + name + '\n';
    return item;
}

std::vector<TAppItem> AppointmentsOfMonth(QDate month, const QString &user)
{
    const QDate first(month.year(), month.month(), 1);
    std::vector<TAppItem> items;
    for (const TNamedRow &row :
         db1->Rows(Sql("EXECUTE PLANNER_SCHEDULED_MONTH ?, ?", first, user == u"*" ? SqlValue(nullptr) : user)))
        if (!row.Text("StartDate").isEmpty())
            items.push_back(ItemOf(row));
    return items;
}
