#include "history/Reminders.h"

#include "controls/layout/Page.h"
#include "desktop/Hooks.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "history/history.h"
#include "platform/forms/Style.h"
#include "platform/system/Sound.h"

#include <QApplication>
#include <QMouseEvent>

namespace
{
constexpr int Hour = 60;
enum class From { Start, Now, Days };
constexpr struct {
    const char *Text;
    From Base;
    int Count; // minutes, or days at the appointment's time of day
} Snoozes[] = {{"10 minutes before start", From::Start, -10},
               {"5 minutes before start", From::Start, -5},
               {"5 minutes", From::Now, 5},
               {"10 minutes", From::Now, 10},
               {"15 minutes", From::Now, 15},
               {"30 minutes", From::Now, 30},
               {"1 hour", From::Now, Hour},
               {"2 hours", From::Now, 2 * Hour},
               {"4 hours", From::Now, 4 * Hour},
               {"8 hours", From::Now, 8 * Hour},
               {"1 day", From::Days, 1},
               {"2 days", From::Days, 2},
               {"3 days", From::Days, 3},
               {"4 days", From::Days, 4},
               {"1 week", From::Days, 7}};
constexpr int BeforeStart = 1, FromNow = 2; // the lines for five minutes

void PlayAlarm()
{
    if (!PlaySoundFile(WorkStation.AlarmSound) && !PlaySoundFile(GetReadOnlyPathApplication() + "AlarmBeep.wav"))
        QApplication::beep();
}

void StartForUser()
{
    ReminderLauncher().Stop();
    if (db1->Connected())
        ReminderLauncher().Start();
}

const bool entered = [] {
    DesktopHooks::PrepareReminders = DesktopHooks::PreparePlanner = [](bool) { StartForUser(); };
    return true;
}();
} // namespace

QStringList SnoozeLines()
{
    QStringList lines;
    for (const auto &line : Snoozes)
        lines << line.Text;
    return lines;
}

DateTime SnoozedUntil(int line, const DateTime &start, const DateTime &now)
{
    if (line < 0 || line >= int(std::size(Snoozes)))
        return {};
    const auto &[text, base, count] = Snoozes[line];
    return base == From::Start ? start.AddMinutes(count)
           : base == From::Now ? now.AddMinutes(count)
                               : DateTime(now.Date().addDays(count), start.Time());
}

// ---- The launcher

TReminderLauncher &ReminderLauncher()
{
    static TReminderLauncher launcher;
    return launcher;
}

TReminderLauncher::TReminderLauncher()
{
    tmAlarm.SetInterval(30'000);
    tmAlarm.OnTimer = [this] { ShowNextAlarm(); };
}

void TReminderLauncher::FillAlarmList()
{
    MyAlarms.ZapList();
    FFilled = DateTime::Now();
    const QDate today = FFilled.Date();
    for (const TAppItem &item : AppointmentsOfMonth(today, User.ID))
        if (!item.AppAlarm.IsNull() && item.AppAlarm.Date() <= today)
            MyAlarms.AddListAppointment(item);
}

void TReminderLauncher::Start()
{
    FillAlarmList();
    FStarted = true;
    tmAlarm.SetEnabled(true);
}

void TReminderLauncher::Stop()
{
    for (const auto &window : std::exchange(ReminderWindows, {}))
        if (window && !window->Freed())
            window->Free();
    FStarted = false;
    tmAlarm.SetEnabled(false);
    MyAlarms.ZapList();
    TheApps.ZapList();
}

const TAppItem *TReminderLauncher::NextAlarm() const
{
    const DateTime now = DateTime::Now();
    for (int position = 0; position < MyAlarms.Count(); ++position) {
        const TAppItem *item = MyAlarms.GetAppItemAtIndex(position);
        if (item && !item->Completed && item->AppAlarm <= now &&
            std::ranges::none_of(ReminderWindows, [&](const auto &window) {
                return window && !window->Freed() && window->Tells(*item);
            }))
            return item;
    }
    return nullptr;
}

void TReminderLauncher::ShowNextAlarm()
{
    if (!FStarted)
        return;
    // Colleagues add, move and delete appointments too, a new day may have begun, or the clock was put back.
    const DateTime now = DateTime::Now();
    if (NextAlarm() || now < FFilled || FFilled.AddMinutes(5) <= now)
        FillAlarmList();
    std::erase_if(ReminderWindows, [](const auto &window) { return !window || window->Freed(); });
    if (const TAppItem *item = NextAlarm()) {
        const QPointer<TfrmReminder> before = ReminderWindows.empty() ? nullptr : ReminderWindows.back();
        auto *window = MakeForm<TfrmReminder>();
        ReminderWindows.push_back(window);
        window->ShowItem(*item);
        if (before) // beside the one that waits already
            window->StandBeside(*before);
    }
}

QStringList TReminderLauncher::Missed() const
{
    QStringList keys;
    for (int position = 0; position < MyAlarms.Count(); ++position)
        if (const TAppItem *item = MyAlarms.GetAppItemAtIndex(position);
            item && !item->Completed && item->AppAlarm <= DateTime::Now() &&
            item->AppStDt.Date() < QDate::currentDate() && !keys.contains(item->AgID))
            keys << item->AgID;
    return keys;
}

void TReminderLauncher::DismissMissed()
{
    const QStringList missed = Missed();
    db1->ExecuteCommand(Sql("UPDATE Planner SET DatetimeAlarm = NULL WHERE UserOwner = ? AND DatetimeActual < ? "
                            "AND DatetimeAlarm <= ?",
                            User.ID, QDate::currentDate(), DateTime::Now()));
    for (const auto &window : ReminderWindows)
        if (window && !window->Freed() && missed.contains(window->PlannerKey()))
            window->Free();
    AlarmRefresh();
}

// ---- The window

TfrmReminder::TfrmReminder()
{
    SetScreenID("UT35");
    setAttribute(Qt::WA_ShowWithoutActivating); // who is typing goes on typing
    setWindowFlag(Qt::WindowStaysOnTopHint);    // a dialog that closes would leave it behind the record
    setMinimumWidth(Scaled(480, this));
}

void TfrmReminder::Design()
{
    Page page(this);
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.3);
    large.setBold(true);
    lblSubject->setFont(large);
    for (QLabel *label : {lblStart, lblSubject, lblComment}) {
        label->setWordWrap(true);
        label->setTextFormat(Qt::PlainText);
        page.Add(label, " "); // as wide as the window; an empty one would explain the one before
    }
    page.Add(snoozetime, "Click Snooze to be reminded again").Items(SnoozeLines()).NoClear();
    snoozetime->SetItemIndex(BeforeStart);
    Page &buttons = page.Buttons();
    buttons.Add(bDismiss, "&Dismiss").OnClick([this] { SetAlarm({}); });
    buttons.Add(bDismissMissed, "Dismiss &Missed")
        .Hint("Dismiss the reminders of all appointments before today")
        .OnClick([] { ReminderLauncher().DismissMissed(); });
    buttons.Add(bSnooze, "&Snooze").OnClick([this] {
        SetAlarm(SnoozedUntil(snoozetime->GetItemIndex(), FStart, DateTime::Now()));
    });
    buttons.New<TJexButton>("bOpen", "&Open").OnClick([this] { OpenAppointment(); });
    buttons.New<TJexButton>("bCalendar", "&Calendar").OnClick([this] {
        ShowCalendar();
        BringToFront();
    });
}

void TfrmReminder::ShowItem(const TAppItem &item)
{
    agenda_id = item.AgID;
    FStart = item.AppStDt;
    MyAlarm = item.AppAlarm;
    SetCaption("eReminder - " + DateTimeText(FStart));
    lblStart->setText(Caption());
    lblSubject->setText(item.Subject);
    lblComment->setText(item.Comment);
    if (SnoozedUntil(BeforeStart, FStart, DateTime::Now()) <= DateTime::Now())
        snoozetime->SetItemIndex(FromNow);                              // it would come back at once
    SetVisible(bDismissMissed, ReminderLauncher().Missed().size() > 1); // after an absence there may be many
    Show();
    PlayAlarm();
}

// So that the time and subject of both can be read.
void TfrmReminder::StandBeside(const TfrmReminder &other)
{
    const QPoint step(Scaled(24, this), lblSubject->geometry().bottom() + Scaled(8, this));
    const QRect place(other.pos() + step, size()), desktop = screen()->availableGeometry();
    move(desktop.contains(place) ? place.topLeft() : desktop.topLeft() + QPoint(step.x(), step.x()));
}

// Only the reminder that is shown: an appointment that was moved meanwhile, or that a colleague has taken over, has
// another one.
void TfrmReminder::SetAlarm(const DateTime &when)
{
    db1->ExecuteCommand(Sql("UPDATE Planner SET DatetimeAlarm = ? WHERE PlannerKey = ? AND UserOwner = ? "
                            "AND DATEDIFF(minute, DatetimeAlarm, ?) = 0",
                            when, agenda_id, User.ID, MyAlarm));
    Done();
}

void TfrmReminder::OpenAppointment()
{
    if (ReminderLauncher().MyAlarms.FindAppointment(agenda_id) < 0)
        ShowMessageBox(
            {.Text = "Cannot open this appointment item because it\nis no longer available in your calendar.\n\n",
             .Type = TMsgType::Warning});
    else
        LoadCompletePlannerForm({.PlannerID = agenda_id});
    Done();
}

void TfrmReminder::Done()
{
    Free();
    AlarmRefresh();
}

// ---- It has no frame: the mouse moves it by its face

void TfrmReminder::mousePressEvent(QMouseEvent *event)
{
    FGrip = event->globalPosition().toPoint() - pos();
}

void TfrmReminder::mouseMoveEvent(QMouseEvent *event)
{
    move(event->globalPosition().toPoint() - FGrip);
}
