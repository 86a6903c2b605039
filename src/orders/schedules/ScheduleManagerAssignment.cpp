#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "orders/schedules/ScheduleManager.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/RecordNames.h"

namespace
{
constexpr QRgb OtherDay = qRgb(205, 214, 230);
} // namespace

TfrmAssignmentScheduleManager::TfrmAssignmentScheduleManager(const QString &orderId, const QString &employeeId,
                                                             const QString &assignmentId)
    : TfrmAdvancedScheduleManager(
          "OA02", orderId,
          "Double-click on a day or click the Assign menu item to assign this employee to that day's schedule.",
          {{"This Assignment", FullDay}, {"Unassigned", ShortDay}, {"Other", OtherDay}}),
      FEmployeeID(employeeId), FAssignmentID(assignmentId), FEmployeeName(GetEmployeeFullName(employeeId))
{
    SetTitle(QString("Assign %1 to Order %2 with Assignment ID %3").arg(FEmployeeName, orderId, assignmentId));
    TMenuSection &options = AddCommand("Options")->AddSection();
    options.Add("Assign Employee to Current Day     (Double-Click)", 0, [this] { OpenDay(Day()); });
    options.Add("Remove Employee from Current Day", 0, [this] { ClearDay(); });
    options.Add("Remove Employee from All Days", 0, [this] { RemoveFromAllDays(); });
    options.Add("Assign Employee to Unfilled Matching Days", 0, [this] { AssignMatchingDays(); });
    AddCommand("Employee<br>Calendar", [this] {
        OpenScreen(TLoader::LoadEmployeeCalendar, {.Key = FEmployeeID, .Modal = true});
        Reload();
    });
    AddCommand("Details", [this] { ShowDetails(); });
    SetVisible(lblCurrentSchedule, false);
}

// Without the lock there is no screen: its holder has been named.
void TfrmAssignmentScheduleManager::FormCreate()
{
    TfrmAdvancedScheduleManager::FormCreate();
    FLock = std::make_unique<RecordLock>(*db1, ScheduleLock, FOrderID);
}

void TfrmAssignmentScheduleManager::Reload()
{
    static constexpr const char *states[] = {"Assigned", "Other assignment", "Other order", "Unassigned"};
    static constexpr QRgb colours[] = {FullDay, OtherDay, OtherDay, ShortDay};
    FDays.clear();
    std::vector<TPlannerItem> items;
    for (const TNamedRow &row :
         db1->Rows(Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_GET_CALENDAR ?, ?", FAssignmentID, FEmployeeID))) {
        TDay day;
        day.Start = JexStrToDateTime(row.Text("start_datetime"));
        day.Minutes = int(row.Number("duration_minutes"));
        day.State = TState(int(row.Number("status_flag")));
        day.OrderID = row.Text("order_id");
        items.push_back({day.Start, day.End(),
                         QString("%1\n%2\n%3").arg(states[day.State], TimesOf(day), row.Text("GridNote")),
                         QColor(colours[day.State])});
        FDays.push_back(day);
    }
    ShowDays(items);
    const auto count = std::ranges::count(FDays, ThisAssignment, &TDay::State);
    lblTotal->setText(QString("%1 has been assigned to %2 %3 in this assignment")
                          .arg(FEmployeeName)
                          .arg(count)
                          .arg(count == 1 ? "day" : "days"));
}

const TfrmAssignmentScheduleManager::TDay *TfrmAssignmentScheduleManager::OrderDay(QDate day) const
{
    const auto found = std::ranges::find_if(
        FDays, [&](const TDay &one) { return one.Start.Date() == day && one.OrderID == FOrderID; });
    return found == FDays.end() ? nullptr : &*found;
}

QString TfrmAssignmentScheduleManager::DayText(QDate day) const
{
    const TDay *shift = OrderDay(day);
    const auto text = [](const DateTime &when) { return FormatDateTime("h:nn AM/PM m/d/yyyy", when); };
    return shift ? QString("Starts at %1; Ends at %2").arg(text(shift->Start), text(shift->End())) : QString();
}

// ---- Changing

// Two shifts at once: the calendar shows the other one too small to be seen.
bool TfrmAssignmentScheduleManager::MayWorkThen(const TDay &shift) const
{
    const auto other = std::ranges::find_if(FDays, [&](const TDay &day) {
        return day.State == OtherOrder && day.Start < shift.End() && shift.Start < day.End();
    });
    return other == FDays.end() || Confirmed(QString("%1 is on order %2 from %3 that day.\n\nAssign this shift anyway?")
                                                 .arg(FEmployeeName, other->OrderID, TimesOf(*other)),
                                             mbNo);
}

void TfrmAssignmentScheduleManager::OpenDay(QDate day)
{
    Reload(); // a colleague may have put him on another order meanwhile
    const TDay *shift = OrderDay(day);
    if (shift && MayWorkThen(*shift))
        Change("assignment", [&] {
            db1->ExecuteCommand(Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_INSERT ?, ?, ?", FAssignmentID, FOrderID,
                                    DateTime(shift->Start)));
        });
}

void TfrmAssignmentScheduleManager::ClearDay()
{
    if (const TDay *shift = OrderDay(Day()))
        Change("schedule clear operation", [&] {
            db1->ExecuteCommand(Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_DELETE ?, ?, ?, ?", FOrderID, shift->Start,
                                    FAssignmentID, FEmployeeID));
        });
}

void TfrmAssignmentScheduleManager::RemoveFromAllDays()
{
    if (Confirmed(QString("Remove %1 from all of the days in this order\nunder the current assignment ID ?")
                      .arg(FEmployeeName),
                  mbNo))
        Change("schedule clear operation", [this] {
            db1->ExecuteCommand(
                Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_DELETE_ALL ?, ?, ?", FOrderID, FAssignmentID, FEmployeeID));
        });
}

void TfrmAssignmentScheduleManager::AssignMatchingDays()
{
    Change("assignment", [this] {
        db1->ExecuteCommand(Sql("EXECUTE GRID_SCHEDULE_OVERLAY ?, ?, ?", FOrderID, FEmployeeID, FAssignmentID));
    });
}

void TfrmAssignmentScheduleManager::ShowDetails()
{
    const TDay *shift = OrderDay(Day());
    if (!shift)
        return;
    const QString count = db1->ExecuteCommand(
        Sql("SELECT COUNT(*) FROM ORDER_ASSIGNMENT_SCHEDULE WHERE ORDER_ID = ? AND Start_DateTime = ?", FOrderID,
            shift->Start));
    lblDay->setText(QString("Employees assigned to this order on %1:  %2").arg(DateTimeText(shift->Start), count));
}
