#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/TextLib.h"
#include "history/CallReportParts.h"
#include "platform/forms/Handler.h"

// How the history editor writes tasks and appointments.

int MinutesWithinDay(const DateTime &start, qint64 minutes)
{
    const int startMinute = start.Time().hour() * 60 + start.Time().minute();
    return int(std::clamp<qint64>(minutes, 0, 1439 - startMinute));
}

TPlannedItem TfrmHistoryCallReport::Item() const
{
    TPlannedItem item{.Event = pdcbEvent->GetCDCode(),
                      .Subject = pdeSubject->GetEditText(),
                      .Comment = pdmComment->GetMemoText(),
                      .User = pdcbUser->GetCDCode(),
                      .Due = MomentOf(*pddtActualDateTime),
                      .IsAppointment = rbAppointment->GetChecked(),
                      .Mailed = Mailed(),
                      .Keys = ShownKeys()};
    if (!item.IsAppointment)
        return item;
    const DateTime end = MomentOf(*pddtEnd);
    item.Minutes = MinutesWithinDay(item.Due, end.IsNull() ? 30 : item.Due.MinutesTo(end));
    if (const int lead = Alarms[std::max(0, pdcbAlarm->GetItemIndex())].Minutes; lead >= 0)
        item.Alarm = item.Due.AddMinutes(-lead);
    return item;
}

// Completing it leaves it where it stands in the calendar.
void TfrmHistoryCallReport::UpdateItem(bool completing)
{
    const TPlannedItem item = Item();
    if (!db1->DoesTableRowExist("Planner", Sql("PlannerKey = ?", FPlannerID)))
        FPlannerID = InsertPlannerItem(item); // deleted meanwhile: it is wanted all the same
    const TMailedTo &mailed = item.Mailed;
    const auto key = [&](TJexContext context) { return OrNull(item.Keys[context]); };
    QString changes = Sql(
        "Subject = ?, Comment = ?, EventCode = ?, SMTPOther = ?, IsSMTPEmployee = ?, IsSMTPCustomer = ?, IsSMTPDivision = ?, IsSMTPContact = ?, IsSMTPOrderTaken = ?, IsSMTPOrderStart = ?, IsSMTPOrderSupervisor = ?, EmployeeKey = ?, CustomerKey = ?, DivisionKey = ?, ContactKey = ?, OrderKey = ?, AssignmentKey = ?, ModifyDateTime = GETDATE()",
        item.Subject, OrNull(dquote(item.Comment)), item.Event, OrNull(mailed.Other), mailed.Employee, mailed.Customer,
        mailed.Division, mailed.Contact, mailed.OrderTaken, mailed.OrderStart, mailed.OrderSupervisor, key(ctEmployee),
        key(ctCustomer), key(ctDivision), key(ctContact), key(ctOrder), key(ctAssignment));
    if (completing)
        changes += ", IsCompleted = 1, DatetimeAlarm = NULL";
    else if (FKind == TKind::RescheduleTask)
        changes += Sql(", DatetimeSuggested = ?, UserOwner = ?", item.Due, item.User);
    else if (item.IsAppointment)
        changes +=
            Sql(", DatetimeActual = ?, DurationMinutes = ?, DatetimeAlarm = ?", item.Due, item.Minutes, item.Alarm);
    if (FKind == TKind::ScheduleAppointment)
        changes += Sql(", IsTimeless = 0, UserOwner = ?", item.User);
    db1->ExecuteCommand("UPDATE Planner SET " + changes + Sql(" WHERE PlannerKey = ?", FPlannerID));
    FStored.push_back({.Of = TAttachmentOf::PlannedItem(FPlannerID), .Mails = Chosen() != FChosenBefore});
}
