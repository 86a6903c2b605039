#include "history/AppointmentList.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"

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

static TAppItem ItemOf(const QStringList &row)
{
    TAppItem item{.AgID = row[10],
                  .HistoryKey = row[19],
                  .FUserOwner = row[0],
                  .EventCode = row[9],
                  .Hint = ReQuote(row[15]),
                  .Subject = ReQuote(row[16]),
                  .Comment = ReQuote(row[17]),
                  .AppStDt = Moment(row[7], row[8]),
                  .AppAlarm = Moment(row[12], row[13]),
                  .IsManaged = row[18] == u"1",
                  .Completed = row[14] == u"1"};
    item.SetDuration(std::min(row[11].toInt(), 24 * 60 - 1));
    for (const auto &[caption, column] : {std::pair("Employee: ", 5), {"Customer: ", 3}, {"Contact: ", 4}})
        if (!row[column].isEmpty())
            item.Text += caption + row[column] + '\n';
    return item;
}

std::vector<TAppItem> AppointmentsOfMonth(QDate month, const QString &user)
{
    const QDate first(month.year(), month.month(), 1);
    std::vector<TAppItem> items;
    for (const QStringList &row :
         db1->GetRows(Sql("EXECUTE PLANNER_SCHEDULED_MONTH ?, ?", first, user == u"*" ? SqlValue(nullptr) : user)))
        if (!row[7].isEmpty())
            items.push_back(ItemOf(row));
    return items;
}
