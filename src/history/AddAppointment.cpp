#include "history/AddAppointment.h"

#include "controls/layout/Page.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "history/CallReportParts.h"
#include "history/Entries.h"

namespace
{
constexpr int Day = 24 * 60; // minutes

// Stores it in the calendar of the user, or tells that this is not allowed.
void AddToCalendar(TAppItem item, const QString &user)
{
    if (!MayUseOtherCalendars() && user.trimmed().compare(User.ID.trimmed(), Qt::CaseInsensitive) != 0) {
        ShowMessageBox({.Text = "Adding appointments to calendars other than your own is not permitted. \n\n"
                                "Please contact your system administrator."});
        return;
    }
    item.AdjustDuration();
    InsertPlannerItem({.Event = item.EventCode,
                       .Subject = item.Subject,
                       .Comment = item.Comment,
                       .User = user,
                       .Due = item.AppStDt,
                       .IsAppointment = true,
                       .Minutes = item.DurationInMinutes(),
                       .Alarm = item.AppAlarm});
}
} // namespace

bool MayUseOtherCalendars()
{
    return Allows("PLANNER", stReadWriteChange);
}

void SelectOwnCalendar(TJexCombo &users)
{
    users.AddItem("* - All Users", 0);
    User.SelectUser(users);
    if (users.GetCDCode().isEmpty())
        users.SelectCode("*");
}

TAddApp::TAddApp()
{
    SetScreenID("AA01");
    SetCaption("Add New Appointment");
}

void TAddApp::Design()
{
    Page page(this);
    page.Add(subject, "Subject").Length(255).Width(360);
    page.Add(dtStart, "Appointment Start").OnEnter([this] {
        FStart = MomentOf(*dtStart);
        FEnd = MomentOf(*dtEnd);
    });
    dtStart->OnExit = [this] { StartMoved(); };
    page.Add(dtEnd, "Appointment End");
    dtEnd->SetEnableDateField(false); // it follows the start
    QStringList alarms;
    for (const TAlarm &each : Alarms)
        alarms << each.Caption;
    page.Add(alarm, "Alarm").Items(alarms).NoClear();
    page.Add(pdcbEvent, "Event").Codes("io_HistoryEvent").KeyType("GEN");
    page.Add(Comment, "Comment").Lines(6).Width(360);
    Page &buttons = page.Buttons();
    buttons.Add(bOK, "&OK").OnClick([this] { OKClick(); });
    buttons.Add(bCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
    bOK->setDefault(true);
    SetCancelButton(bCancel);
}

void TAddApp::Initialize(const QString &targetUser, const DateTime &start, int minutes)
{
    FsTargetUser = targetUser;
    FStart = start;
    FEnd = start.AddMinutes(minutes);
    ShowMoment(*dtStart, FStart);
    ShowMoment(*dtEnd, FEnd);
    subject->SetEditText(FormatDateTime("h:nn AM/PM", FStart) + " to " + FormatDateTime("h:nn AM/PM", FEnd));
    alarm->SetItemIndex(0);
    pdcbEvent->ClearItemIndex();
}

// The appointment keeps its length.
void TAddApp::StartMoved()
{
    const DateTime start = MomentOf(*dtStart);
    if (start.IsNull() || start == FStart || FStart.IsNull() || FEnd.IsNull())
        return;
    const qint64 minutes = (FStart.MinutesTo(FEnd) + Day) % Day; // an earlier end is on the next day
    FStart = start;
    FEnd = start.AddMinutes(minutes);
    ShowMoment(*dtEnd, FEnd);
}

void TAddApp::OKClick()
{
    StartMoved();
    const DateTime start = MomentOf(*dtStart), end = MomentOf(*dtEnd);
    if (start.IsNull() || end < start) {
        ShowMessageBox({.Text = "The Appointment Start Date/Time must be before the Appointment End Date/Time",
                        .Type = TMsgType::Error});
        dtStart->SetFocus();
        return;
    }
    TAppItem item{.EventCode = pdcbEvent->GetCDCode(),
                  .Subject = subject->GetEditText(),
                  .Comment = Comment->GetMemoText(),
                  .AppStDt = start};
    if (const int lead = Alarms[std::max(0, alarm->GetItemIndex())].Minutes; lead >= 0)
        item.AppAlarm = start.AddMinutes(-lead);
    item.SetDuration(int(std::min<qint64>(start.MinutesTo(end), Day - 1)));
    AddToCalendar(item, FsTargetUser);
    SetModalResult(mrOk);
}
