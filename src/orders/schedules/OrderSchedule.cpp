#include "orders/schedules/OrderSchedule.h"

#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/Shown.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"

#include <algorithm>

// ---- The plan

int TShiftPlan::Minutes() const
{
    constexpr int day = 24 * 60;
    return (Start.secsTo(End) / 60 + day) % day;
}

QString TShiftPlan::Text() const
{
    if (People == 0)
        return "Clear";
    if (!IsDefined())
        return "Undefined";
    const auto time = [](QTime when) { return FormatDateTime("h:nn AM/PM", {QDate::currentDate(), when}); };
    return QString("%1 %2 from %3 to %4 (%5:%6)")
        .arg(People)
        .arg(Pluralize("person", "people", false, People), time(Start), time(End))
        .arg(Minutes() / 60)
        .arg(Minutes() % 60, 2, 10, QChar('0'));
}

// ---- The schedule

void TOrderSchedule::Load()
{
    FShifts.clear();
    const QString rows = FKind == Real ? Sql("EXECUTE GRID_ORDER_SCHEDULE ?", FOrderID)
                                       : Sql("SELECT Start_DateTime, duration_minutes, quantity_needed, 0, 0 "
                                             "FROM Quillon_CUSTOM_SCHEDULE WHERE ORDER_ID = ? ORDER BY Start_Date",
                                             FOrderID);
    for (const QStringList &row : db1->GetRows(rows))
        FShifts.push_back({JexStrToDateTime(row[0]), row[1].toInt(), row[2].toInt(), row[3].toInt(), row[4].toInt()});
}

const TShift *TOrderSchedule::On(QDate day) const
{
    const auto found = std::ranges::find_if(FShifts, [&](const TShift &shift) { return shift.Start.Date() == day; });
    return found == FShifts.end() ? nullptr : &*found;
}

// "Remove 3/12/2031 from the assignments for 2 employees?"
static QString RemovalQuestion(const TShift &shift)
{
    return QString("Remove %1 from the %2 for %3 %4?")
        .arg(DateText(shift.Start.Date()), Pluralize("assignment", "s", true, shift.People))
        .arg(shift.People)
        .arg(Pluralize("employee", "s", true, shift.People));
}

static int AskAboutPeople(const TShift &shift, int needed, bool forMore)
{
    const QString left = needed > 0 && needed < shift.People
                             ? QString(", and leave %1 people on a shift for %2").arg(shift.People).arg(needed)
                             : QString();
    return ShowMessageBox(
        {.Text = RemovalQuestion(shift) + "\n\nSelecting 'No' will update " +
                 (shift.People > 1 ? "those assignments" : "that assignment") + " instead" + left + ".\n",
         .Type = TMsgType::Confirmation,
         .Buttons = unsigned(mbYes | mbNo | mbCancel) | (forMore ? unsigned(mbYesToAll | mbNoToAll) : 0U),
         .Default = mbNo});
}

static bool HasSameHours(const TShiftPlan &plan, const TShift &shift)
{
    return shift.Start.Time() == plan.Start && shift.Minutes == plan.Minutes();
}

// Who would be on two shifts at once when those of these days are at other hours.
QStringList TOrderSchedule::BusyElsewhere(const TShiftPlan &plan, const std::set<QDate> &days) const
{
    QStringList people;
    for (const QDate day : days) {
        const DateTime start(day, plan.Start);
        people << db1->GetOneColumn(
            Sql("SELECT RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) + ' is on order ' + S.ORDER_ID + "
                "' at that time on ' + ? "
                "FROM ORDER_ASSIGNMENT_SCHEDULE H "
                "JOIN OrderAssignment M ON M.Assignment_ID = H.ASSIGNMENT_ID "
                "JOIN EmployeeMaster E ON E.Employee_ID = M.Employee_ID "
                "JOIN OrderAssignment A ON A.Employee_ID = M.Employee_ID AND A.Order_ID <> M.Order_ID "
                "JOIN ORDER_ASSIGNMENT_SCHEDULE P ON P.ASSIGNMENT_ID = A.Assignment_ID "
                "JOIN ORDER_SCHEDULE S ON S.ORDER_ID = P.ORDER_ID AND S.Start_DateTime = P.Start_DateTime "
                "WHERE H.ORDER_ID = ? AND H.Start_DateTime = ? AND S.Start_DateTime < ? "
                "AND DATEADD(minute, S.duration_minutes, S.Start_DateTime) > ? ORDER BY 1",
                DateText(day), FOrderID, On(day)->Start, start.AddMinutes(plan.Minutes()), start),
            1);
    }
    return people;
}

// The questions come first: nobody else waits for a transaction meanwhile.
bool TOrderSchedule::Apply(const TShiftPlan &plan, const std::vector<QDate> &days)
{
    Load(); // a colleague may have put people on them
    std::set<QDate> peopleStay, atOtherHours;
    int answer = mrNone;
    for (QDate day : days) {
        const TShift *shift = On(day);
        if (!shift || shift->People == 0)
            continue;
        if (answer != mrYesToAll && answer != mrNoToAll)
            answer = AskAboutPeople(*shift, plan.People, days.size() > 1);
        if (answer == mrCancel)
            return false;
        if (answer == mrNo || answer == mrNoToAll) {
            peopleStay.insert(day);
            if (!HasSameHours(plan, *shift))
                atOtherHours.insert(day);
        }
    }
    if (const QStringList busy = plan.People > 0 ? BusyElsewhere(plan, atOtherHours) : QStringList();
        !busy.isEmpty() && !Confirmed(busy.mid(0, 10).join(".\n") + ".\n\nChange the hours anyway?", mbNo))
        return false;
    const WaitCursor wait;
    Transaction transaction(*db1);
    ExpectSamePeople(days);
    for (QDate day : days)
        Write(plan, day, peopleStay.contains(day));
    transaction.Commit();
    Load();
    return true;
}

void TOrderSchedule::Write(const TShiftPlan &plan, QDate day, bool peopleStay) const
{
    const QString shift = Sql("?, ?, ?, ?, ?", FOrderID, day, DateTime(day, plan.Start), plan.Minutes(), plan.People);
    if (FKind == ForMatch) {
        db1->ExecuteCommand(Sql("DELETE Quillon_CUSTOM_SCHEDULE WHERE ORDER_ID = ? AND Start_Date = ?", FOrderID, day));
        if (plan.People > 0)
            db1->ExecuteCommand("INSERT INTO Quillon_CUSTOM_SCHEDULE (ORDER_ID, Start_Date, Start_DateTime, "
                                "duration_minutes, quantity_needed) VALUES (" +
                                shift + ")");
    } else if (peopleStay) {
        if (plan.People > 0)
            db1->ExecuteCommand("EXECUTE ORDER_SCHEDULE_UPDATE " + shift);
    } else {
        db1->ExecuteCommand(Sql("EXECUTE ORDER_SCHEDULE_DELETE ?, ?", FOrderID, day));
        if (plan.People > 0)
            db1->ExecuteCommand("EXECUTE ORDER_SCHEDULE_INSERT " + shift);
    }
}

// Raises ENotAsShown when the number of people on these days has changed since the user was asked about them.
void TOrderSchedule::ExpectSamePeople(const std::vector<QDate> &days)
{
    const HoldWhatIsRead hold(*db1);
    const TOrderSchedule asked = *this;
    Load();
    std::vector<TValueChanged> changes;
    for (const QDate day : days) {
        const TShift *was = asked.On(day), *is = On(day);
        if (const int before = was ? was->People : 0, now = is ? is->People : 0; before != now)
            changes.push_back(
                {"The number of people on " + DateText(day), QString::number(before), QString::number(now)});
    }
    if (!changes.empty())
        RaiseNotAsShown(changes, {}, SeeItNow);
}

void TOrderSchedule::Clear(QDate day)
{
    Load();
    const TShift *shift = On(day);
    if (!shift || (shift->People > 0 && !MessageMSG2(RemovalQuestion(*shift))))
        return;
    Transaction transaction(*db1);
    ExpectSamePeople({day});
    db1->ExecuteCommand(
        FKind == Real ? Sql("EXECUTE ORDER_SCHEDULE_DELETE ?, ?", FOrderID, day)
                      : Sql("DELETE Quillon_CUSTOM_SCHEDULE WHERE ORDER_ID = ? AND Start_Date = ?", FOrderID, day));
    transaction.Commit();
    Load();
}

void TOrderSchedule::ClearAll()
{
    db1->ExecuteCommand(FKind == Real ? Sql("EXECUTE ORDER_SCHEDULE_DELETE_ALL ?", FOrderID)
                                      : Sql("DELETE Quillon_CUSTOM_SCHEDULE WHERE ORDER_ID = ?", FOrderID));
    Load();
}
