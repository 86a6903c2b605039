#include "history/Calendar.h"

#include "controls/Hooks.h"
#include "controls/layout/Page.h"
#include "desktop/Hooks.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/Shown.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "history/AddAppointment.h"
#include "history/CalendarExchange.h"
#include "history/Entries.h"
#include "history/Reminders.h"
#include "history/TaskList.h"
#include "history/history.h"
#include "platform/forms/MessageBox.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QLayout>

namespace
{
constexpr QRgb Completed = qRgb(255, 242, 140), Alarm = qRgb(255, 176, 170), Normal = qRgb(178, 211, 247);

const ScreenEntered Entered{
    {.Loader = TLoader::ShowCalendar, .ScreenID = "AG05", .Open = [](const TOpenRequest &) { ShowCalendar(); }}};

TfrmPlannerCalendar *OpenCalendar()
{
    auto *calendar = g_wq.FindForm<TfrmPlannerCalendar>();
    return calendar && calendar->Showing() ? calendar : nullptr;
}

// Who leaves the program open overnight finds the new day's tasks and appointments in the morning.
void FollowTheDay(QDate before)
{
    if (auto *calendar = OpenCalendar(); calendar && calendar->Views().Selected() == before)
        calendar->Views().SelectDay(QDate::currentDate());
    if (auto *tasks = g_wq.FindForm<TfrmViewTasks>())
        tasks->FollowTheDay(before);
}
const bool Follows = (DesktopHooks::DayHasBegun = FollowTheDay, true);

// "No tasks", "One task", "5 tasks".
QString Counted(int count, const QString &one, const QString &many)
{
    return count <= 0 ? "No " + many : count == 1 ? "One " + one : QString::number(count) + ' ' + many;
}

SqlValue UserOrAll(const QString &user)
{
    return user == u"*" ? SqlValue(nullptr) : user;
}

TPlannerItem Shown(const TAppItem &item, const DateTime &end)
{
    QStringList lines{item.Subject};
    const QString between = item.EventCode.isEmpty() || item.Comment.isEmpty() ? "" : " - ";
    for (const QString &line : {item.EventCode + between + item.Comment, item.Hint, item.Text})
        if (!line.trimmed().isEmpty() && !lines.contains(line.trimmed()))
            lines << line.trimmed();
    return {.Start = item.AppStDt,
            .End = end,
            .Text = lines.join(u'\n'),
            .Colour = QColor(item.Completed            ? Completed
                             : !item.AppAlarm.IsNull() ? Alarm
                                                       : Normal),
            .Key = item.AgID};
}
} // namespace

void ShowCalendar()
{
    OpenInQueue<TfrmPlannerCalendar>([](auto &) { return true; }, [](auto &) {});
}

void RefreshDayView()
{
    if (auto *calendar = OpenCalendar())
        calendar->Rebuild();
}

void AlarmRefresh()
{
    if (OpenCalendar())
        RefreshDayView();
    else
        ReminderLauncher().FillAlarmList();
}

// ---- Design

TfrmPlannerCalendar::TfrmPlannerCalendar()
{
    SetScreenID("AG05");
    SetTitle("Calendar");
    resize(Scaled(1100, this), Scaled(700, this));
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); });
    mnuMain->Add("&Today", 0, [this] { FViews->SelectDay(QDate::currentDate()); })->SetHint("Go to today");
    FComplete = mnuMain->Add("Complete<br>Appointment", 0, [this] { Complete(FChosen); });
    FEdit = mnuMain->Add("Edit<br>Appointment", 0, [this] { Edit(FChosen); });
    FDelete = mnuMain->Add("Delete<br>Appointment", 0, [this] { Delete(FChosen); });
    mnuMain->Add("Add<br>Appointment", 0, [this] { AddAppointment(); });
    FSynchronize = mnuMain->Add("Sync with<br>Outlook", 0, [] { Fire(DesktopHooks::SynchronizeOutlook, false); });
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
}

void TfrmPlannerCalendar::Design()
{
    Page below(pnlBelow);
    pnlBelow->layout()->setContentsMargins(0, 0, 0, 0); // the days need the room
    below.Add(pdcbUser, "User").Codes("cfg_userprofile").NotSaved().NoClear().Width(205).OnClick([this] { Rebuild(); });
    below.Add(lblAppointments);
    below.Add(lblTasks).OnClick([this] { ShowSuggestedTasks(ShownUser(), FViews->Selected()); });
    below.Add(lblSelectedItem).OnClick([this] { Complete(FChosen); });
    FViews = std::make_unique<TCalendarViews>(
        *this, Content(),
        std::initializer_list<TCalendarViews::Legend>{{"Completed", Completed}, {"Alarm", Alarm}, {"Normal", Normal}},
        pnlBelow);
    FViews->pcCalendar->SetActivePage(FViews->tsDaily);
    FViews->SetWorkday(WorkStation.StartofDay, WorkStation.EndOfDay);
    FViews->ShowHour(WorkStation.StartofDay);
}

void TfrmPlannerCalendar::FormCreate()
{
    TBaseScrollForm::FormCreate();
    SelectOwnCalendar(*pdcbUser);
    FViews->OnSelectDay = [this](QDate day) {
        FClicked = {day, FClicked.Time()};
        Rebuild();
        if (WorkStation.ShowFirstAppointment)
            ShowFirstAppointment();
    };
    FViews->IndexOpensPages = false;
    FViews->pcCalendar->OnChange = [this] { Select({}); }; // an appointment is chosen by day
    FViews->OnClickHour = [this](const TPlannerItem *item, const DateTime &when) {
        FClicked = when;
        Select(item ? item->Key : QString());
    };
    FViews->OnOpenDay = [this](QDate) {
        if (FViews->pcCalendar->ActivePage() == FViews->tsDaily)
            AddAppointment(); // at the time that was clicked
        else
            FViews->pcCalendar->SetActivePage(FViews->tsDaily);
    };
}

void TfrmPlannerCalendar::FormShow()
{
    TBaseScrollForm::FormShow();
    SetEnabled(pdcbUser, MayUseOtherCalendars());
    FClicked = {QDate::currentDate(), QTime(WorkStation.StartofDay, 0)};
    FViews->SelectDay(QDate::currentDate());
}

void TfrmPlannerCalendar::RecordSaved(const QString &screenId, const QString &)
{
    if (screenId == u"RE01") // the workstation's setup has other hours
        FViews->SetWorkday(WorkStation.StartofDay, WorkStation.EndOfDay);
}

// ---- What it shows

bool TfrmPlannerCalendar::ShowsOwn() const
{
    return ShownUser().trimmed().compare(User.ID.trimmed(), Qt::CaseInsensitive) == 0;
}

void TfrmPlannerCalendar::Rebuild()
{
    const QDate day = FViews->Selected();
    ReminderLauncher().FillAlarmList();
    ReminderLauncher().TheApps.ZapList();
    FItems = AppointmentsOfMonth(day, ShownUser());
    std::vector<TPlannerItem> ofDay, ofWeek;
    for (TAppItem &item : FItems) {
        if (!ShowsOwn())
            item.AppAlarm = {}; // it reminds somebody else
        ReminderLauncher().TheApps.AddListAppointment(item);
        // High enough for its texts.
        const int minutes = item.DurationInMinutes();
        ofWeek.push_back(Shown(item, item.AppStDt.AddMinutes(30)));
        ofDay.push_back(Shown(item, item.AppStDt.AddMinutes(minutes > 30 ? minutes + 30 : 60)));
        const QString key = item.AgID;
        ofDay.back().Commands = {{"Complete Appointment", [this, key] { Complete(key); }},
                                 {"Edit Appointment", [this, key] { Edit(key); }}};
        if (item.EventCode != u"PF")
            ofDay.back().Commands.emplace_back("Delete Appointment", [this, key] { Delete(key); });
    }
    const QDate first(day.year(), day.month(), 1);
    FViews->SetItems(std::move(ofDay), std::move(ofWeek), DaysOfMonth(),
                     DaysWithItems(first.addDays(-7), first.addDays(6 * 7), ShownUser()));
    ShowCounts();
    Select({});
    FSynchronize->SetEnabled(DesktopHooks::SynchronizeOutlook && User.MSOutlookAccessOK && ShowsOwn());
}

// How many appointments and tasks there are on each day of the month.
std::vector<TPlannerItem> TfrmPlannerCalendar::DaysOfMonth() const
{
    const QDate first(FViews->Selected().year(), FViews->Selected().month(), 1);
    std::vector<TPlannerItem> counts;
    for (const TNamedRow &row :
         db1->Rows(Sql("EXECUTE PLANNER_COUNTALL_RANGE ?, ?, ?", first, first.addMonths(1), UserOrAll(ShownUser())))) {
        const auto day = ReadDateTime(row.Text("Day"));
        if (!day)
            continue;
        const int all = int(row.Number("Items")), appointments = int(row.Number("Appointments"));
        for (const QString &text :
             {Counted(appointments, "Appt", "Appts"), Counted(all - appointments, "Task", "Tasks")})
            counts.push_back({.Start = *day, .End = day->AddMinutes(15), .Text = text, .Colour = Qt::white});
    }
    return counts;
}

void TfrmPlannerCalendar::ShowFirstAppointment()
{
    std::optional<int> first;
    for (const TAppItem &item : FItems)
        if (item.AppStDt.Date() == FViews->Selected())
            first = std::min(first.value_or(24), item.AppStDt.Time().hour());
    FViews->ShowHour(first.value_or(WorkStation.StartofDay));
}

void TfrmPlannerCalendar::ShowCounts()
{
    const QDate day = FViews->Selected();
    const auto appointments =
        std::ranges::count_if(FItems, [&](const TAppItem &item) { return item.AppStDt.Date() == day; });
    lblAppointments->setText(Counted(int(appointments), "appointment", "appointments"));
    const auto tasks =
        int(db1->Row(Sql("EXECUTE PLANNER_DAYVIEW_SUGGESTED ?, ?", day, UserOrAll(ShownUser()))).Number("Tasks"));
    lblTasks->SetCaption(tasks > 0 ? Counted(tasks, "suggested task", "suggested tasks") : "No tasks");
    SetEnabled(lblTasks, tasks > 0);
}

// ---- The chosen appointment. The editor tells of its changes, and the calendar shows them.

const TAppItem *TfrmPlannerCalendar::Chosen() const
{
    const auto found = std::ranges::find(FItems, FChosen, &TAppItem::AgID);
    return found == FItems.end() ? nullptr : &*found;
}

void TfrmPlannerCalendar::Select(const QString &plannerKey)
{
    FChosen = plannerKey;
    const TAppItem *item = Chosen();
    lblSelectedItem->SetCaption(item ? "Item: " + item->Subject : QString());
    SetVisible(lblSelectedItem, item != nullptr);
    FComplete->SetEnabled(item);
    FEdit->SetEnabled(item);
    FDelete->SetEnabled(item && item->EventCode != u"PF" && HereIAm1->MayDelete());
}

void TfrmPlannerCalendar::Complete(const QString &plannerKey)
{
    LoadCompletePlannerForm({.PlannerID = plannerKey});
}

void TfrmPlannerCalendar::Edit(const QString &plannerKey)
{
    LoadOpenPlannerForm(plannerKey);
}

// As it stands in the calendar: a colleague may have moved it since, or completed it.
void TfrmPlannerCalendar::Delete(const QString &plannerKey)
{
    if (!MayDelete(GetScreenID()))
        return;
    Select(plannerKey);
    const TAppItem *item = Chosen();
    if (item &&
        db1->ExecuteDeleteCommand(
            (item->IsManaged ? "UPDATE Planner SET DatetimeActual = NULL, DatetimeAlarm = NULL"
                             : "DELETE FROM Planner") +
            Sql(" WHERE PlannerKey = ? AND ISNULL(UserOwner, '') = ? AND IsCompleted = ? AND DATEDIFF(minute, DatetimeActual, ?) = 0",
                plannerKey, item->FUserOwner, item->Completed, item->AppStDt)))
        ShowMessageBox({.Text = QString("Someone else has since changed this appointment.\n\n") + SeeItNow});
    else
        AppointmentDeleted(plannerKey);
    Rebuild();
}

void TfrmPlannerCalendar::AddAppointment()
{
    if (!MayChange("AA01", "You don't have permission to add appointments."))
        return;
    const auto dialog = MakeDialog<TAddApp>();
    dialog->Initialize(ShownUser() == u"*" ? User.ID : ShownUser(), FClicked, WorkStation.DefaultAppointmentLength);
    dialog->ShowModal();
    Rebuild();
}
