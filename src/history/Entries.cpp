#include "history/Entries.h"

#include "employees/employees.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/User.h"
#include "foundation/values/TextLib.h"
#include "history/CalendarExchange.h"
#include "history/TaskList.h"
#include "history/history.h"
#include "screens/register/WindowQueue.h"

namespace
{
void SetKeys(TStoredProcedure &insert, const TRecordKeys &keys)
{
    static constexpr const char *names[] = {"EmployeeKey", "CustomerKey", "DivisionKey",
                                            "ContactKey",  "OrderKey",    "AssignmentKey"};
    for (int context = ctEmployee; context <= ctAssignment; ++context)
        insert.ParamByName(names[context - ctEmployee]).SetAsString(keys[std::size_t(context)].trimmed());
}

void SetMailed(TStoredProcedure &insert, const TMailedTo &mailed)
{
    insert.ParamByName("IsSMTPEmployee").SetAsInteger(mailed.Employee);
    insert.ParamByName("IsSMTPCustomer").SetAsInteger(mailed.Customer);
    insert.ParamByName("IsSMTPDivision").SetAsInteger(mailed.Division);
    insert.ParamByName("IsSMTPContact").SetAsInteger(mailed.Contact);
    insert.ParamByName("IsSMTPOrderTaken").SetAsInteger(mailed.OrderTaken);
    insert.ParamByName("IsSMTPOrderStart").SetAsInteger(mailed.OrderStart);
    insert.ParamByName("IsSMTPOrderSupervisor").SetAsInteger(mailed.OrderSupervisor);
    insert.ParamByName("SMTPOther").SetAsString(mailed.Other.trimmed());
}

QString UserOr(const QString &user)
{
    return (user.isEmpty() ? User.ID : user).toUpper();
}
} // namespace

bool AnyKey(const TRecordKeys &keys)
{
    return std::ranges::any_of(keys, [](const QString &key) { return !key.trimmed().isEmpty(); });
}

QString MissingRecord(TJexContext context, const QString &key)
{
    if (context == ctLink || key.trimmed().isEmpty() || RecordExists(context, key))
        return {};
    return QString("This %1 no longer exists. Someone has deleted it, so the entry could not be saved.")
        .arg(QString(JEX_CONTEXT_TITLE[context]).toLower());
}

QString InsertHistory(const THistoryEntry &entry)
{
    TStoredProcedure insert("HISTORY_INSERT");
    insert.ParamByName("EventCode").SetAsString(entry.Event);
    insert.ParamByName("EventMethod").SetAsString(entry.Method);
    insert.ParamByName("InternetSMTPSubject").SetAsString(entry.Subject);
    insert.ParamByName("Comment").SetAsString(entry.Comment.trimmed());
    insert.ParamByName("ActualDateTime").SetAsDateTime(entry.When);
    insert.ParamByName("ActualUser").SetAsString(UserOr(entry.User));
    insert.ParamByName("MoodIndicator").SetAsString(entry.Mood);
    insert.ParamByName("AutoPlanningStatus").SetAsString(entry.AutoPlanning ? "YES" : "NO");
    insert.ParamByName("SalesClassification").SetAsString(entry.SalesClassification);
    insert.ParamByName("IsPayrollRelated").SetAsString(TrueFalseIntegerString(entry.IsPayrollRelated));
    SetMailed(insert, entry.Mailed);
    SetKeys(insert, entry.Keys);
    if (!entry.PlannerKey.isEmpty()) {
        insert.ParamByName("PlannerKey").SetAsString(entry.PlannerKey);
        insert.ParamByName("IsCompleted").SetAsInteger(1);
    }
    insert.ParamByName("healthcare_reason").SetAsString(entry.HealthReason);
    if (entry.HealthDate.isValid())
        insert.ParamByName("healthcare_date").SetAsDateTime(entry.HealthDate);
    insert.ParamByName("healthcare_tax_group").SetAsString(entry.HealthTaxGroup);
    insert.Execute();
    if (const QString employee = entry.Keys[ctEmployee].trimmed(); !employee.isEmpty())
        AfterTransaction([employee] { UpdateEmployeeInformation(employee); }); // the last contact
    return insert.ParamByName("HistoryKey").GetAsString().trimmed();
}

QString InsertPlannerItem(const TPlannedItem &item)
{
    TStoredProcedure insert("PLANNER_INSERT");
    insert.ParamByName("Subject").SetAsString(item.Subject);
    insert.ParamByName("UserOwner").SetAsString(UserOr(item.User));
    insert.ParamByName("EventCode").SetAsString(item.Event);
    insert.ParamByName("Comment").SetAsString(item.Comment.trimmed());
    insert.ParamByName("IsCompleted").SetAsInteger(0);
    insert.ParamByName("IsTimeless").SetAsInteger(0);
    insert.ParamByName("DatetimeSuggested").SetAsDateTime(item.Due);
    if (item.IsAppointment) {
        insert.ParamByName("DatetimeActual").SetAsDateTime(item.Due);
        insert.ParamByName("DurationMinutes").SetAsInteger(item.Minutes);
        if (!item.Alarm.IsNull())
            insert.ParamByName("DatetimeAlarm").SetAsDateTime(item.Alarm);
    }
    SetMailed(insert, item.Mailed);
    SetKeys(insert, item.Keys);
    insert.Execute();
    const QString key = insert.ParamByName("PlannerKey").GetAsString().trimmed();
    if (item.IsAppointment && !item.IsInCalendar)
        AfterTransaction([=] { AppointmentAdded(key, item); });
    return key;
}

void CompletePlannerItem(const QString &plannerKey)
{
    db1->ExecuteCommand(Sql("EXECUTE PLANNER_COMPLETE ?", plannerKey));
}

void PlannerHasChanged()
{
    AlarmRefresh();
    if (auto *tasks = g_wq.FindForm<TfrmViewTasks>())
        tasks->mnuRefreshClick();
    TellOpenScreens("AG03", {});
}
