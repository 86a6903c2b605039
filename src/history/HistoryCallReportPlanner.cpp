#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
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

// What the window shows of an item. Completing it leaves it where it stands in the calendar.
SqlColumns TfrmHistoryCallReport::ItemColumns(const TPlannedItem &item, bool completing) const
{
    const TMailedTo &mailed = item.Mailed;
    const auto key = [&](TJexContext context) { return OrNull(item.Keys[context]); };
    SqlColumns changes{{"Subject", item.Subject},
                       {"Comment", OrNull(item.Comment.trimmed())},
                       {"EventCode", item.Event},
                       {"SMTPOther", OrNull(mailed.Other)},
                       {"IsSMTPEmployee", mailed.Employee},
                       {"IsSMTPCustomer", mailed.Customer},
                       {"IsSMTPDivision", mailed.Division},
                       {"IsSMTPContact", mailed.Contact},
                       {"IsSMTPOrderTaken", mailed.OrderTaken},
                       {"IsSMTPOrderStart", mailed.OrderStart},
                       {"IsSMTPOrderSupervisor", mailed.OrderSupervisor},
                       {"EmployeeKey", key(ctEmployee)},
                       {"CustomerKey", key(ctCustomer)},
                       {"DivisionKey", key(ctDivision)},
                       {"ContactKey", key(ctContact)},
                       {"OrderKey", key(ctOrder)},
                       {"AssignmentKey", key(ctAssignment)}};
    const auto also = [&](const SqlColumns &more) { changes.insert(changes.end(), more.begin(), more.end()); };
    if (completing)
        also({{"IsCompleted", 1}, {"DatetimeAlarm", nullptr}});
    else if (FKind == TKind::RescheduleTask)
        also({{"DatetimeSuggested", item.Due}, {"UserOwner", item.User}});
    else if (item.IsAppointment) {
        also({{"DatetimeActual", item.Due}, {"DurationMinutes", item.Minutes}});
        if (pdcbAlarm->CheckChange() || pddtActualDateTime->CheckChange())
            also({{"DatetimeAlarm", item.Alarm}}); // else it may be put off until any time
    }
    if (FKind == TKind::ScheduleAppointment)
        also({{"IsTimeless", 0}, {"UserOwner", item.User}});
    return changes;
}

// Only what was changed here: a colleague may have moved it meanwhile.
void TfrmHistoryCallReport::UpdateItem(bool completing)
{
    const TPlannedItem item = Item();
    if (!db1->DoesTableRowExist("Planner", Sql("PlannerKey = ?", FPlannerID)))
        FPlannerID = InsertPlannerItem(item); // deleted meanwhile: it is wanted all the same
    SqlColumns changes = ItemColumns(item, completing);
    std::erase_if(changes, [this](const SqlColumn &column) {
        return std::ranges::any_of(FItemBefore, [&](const SqlColumn &before) {
            return QLatin1StringView(before.Name) == column.Name && before.Value.Text() == column.Value.Text();
        });
    });
    changes.push_back({"ModifyDateTime", SqlCode("GETDATE()")});
    db1->ExecuteCommand(SqlUpdate("Planner", changes, Sql("PlannerKey = ?", FPlannerID)));
    FStored.push_back({.Of = TAttachmentOf::PlannedItem(FPlannerID), .Mails = Chosen() != FChosenBefore});
}
