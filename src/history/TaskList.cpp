#include "history/TaskList.h"

#include "controls/layout/Colours.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "history/AddAppointment.h"
#include "history/CalendarExchange.h"
#include "history/Entries.h"
#include "history/history.h"
#include "screens/bases/RecordOwner.h"
#include "screens/dialogs/DateChange.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"
#include "screens/shared/GroupMail.h"

#include <QScopedValueRollback>
#include <QVBoxLayout>

namespace
{
constexpr TLoader CareerProcess = TLoader::CompleteAgendaFromTasklist;

const ScreenEntered Entered{
    {.Loader = TLoader::LoadViewTasks, .ScreenID = "AG01", .Open = [](const TOpenRequest &) { LoadViewTasks(); }}};

QColor RowColour(TSetting setting, const QColor &byDefault)
{
    const QString colour = db1->ConfigSysReadString(setting);
    return colour.isEmpty() ? byDefault : ColourFromText("$00" + colour, byDefault);
}

// Of whom it is about: the keys tell who that is.
const QStringList Facts{"Employee", "Customer", "Contact", "Phone", "Mobile Phone", "Second Phone"};

// A call that the automatic planner proposes is done with its report.
bool ReportPlannedCall(const QString &contact)
{
    if (contact.isEmpty() ||
        !LoadCompletePlannerForm(
            {.FormType = "CONTACT CALL REPORT", .Key = contact, .Context = ctContact, .IsPlannedCall = true}))
        return false;
    PlannerHasChanged();
    return true;
}
} // namespace

void LoadViewTasks()
{
    OpenInQueue<TfrmViewTasks>([](auto &) { return true; }, [](auto &) {});
}

QString TaskListProcedure()
{
    return db1->ConfigSysYesNo(Setting::TaskGridShowExtraNumbers) ? "GRID_PLANNER_PENDING_EXTRA_NUMBERS"
                                                                  : "GRID_PLANNER_PENDING";
}

std::set<QDate> DaysWithItems(QDate from, QDate to, const QString &user)
{
    std::set<QDate> days;
    for (const TNamedRow &row : db1->Rows(
             Sql("EXECUTE PLANNER_COUNTCALENDAR_RANGE ?, ?, ?", from, to, user == u"*" ? SqlValue(nullptr) : user)))
        days.insert(row.Date("Day"));
    return days;
}

// ---- The screen

TfrmViewTasks::TfrmViewTasks()
{
    SetScreenID("AG01");
    SetCaption("Task List");
    resize(Scaled(1100, this), Scaled(640, this));
}

void TfrmViewTasks::Design()
{
    Page above(new QWidget(this));
    Page &columns = above.Row();
    Page &show = columns.Group(" Show ");
    const auto view = [&](TJexRadioButton *button, const char *caption) {
        show.Add(button, caption).CaptionRight().InGroup(1).NotSaved().OnClick([this] { ChooseView(); });
    };
    view(radToday, "Today's Tasks");
    view(radAll, "Appointments and Tasks");
    view(radPastDue, "Past-Due Appointments and Tasks");
    radToday->SetStateWithNoEvent(true);
    show.Gap();
    show.Add(ckAutoPlanner, "Include AutoPlanner").CaptionRight().NotSaved().OnClick([this] { Search(); });
    show.Add(pdcbUser, "User").Codes("cfg_userprofile").NotSaved().NoClear().OnClick([this] {
        ShowDay(MonthView->selectedDate());
    });
    Page &month = columns.Column();
    month.Add(MonthView).Width(280);
    month.Add(bToday, "&Today").Hint("Go to today").OnClick([this] { ShowDay(QDate::currentDate()); });
    MonthView->OnSelectDay = [this](QDate day) { ShowDay(day); };
    above.Widget()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    static_cast<QVBoxLayout *>(Content()->layout())->insertWidget(0, above.Widget());
}

void TfrmViewTasks::FormCreate()
{
    FComplete = popCommands->Add("Complete Suggested Task", [this] { Complete(); });
    FReschedule = popCommands->Add("Reschedule Task", [this] { Reschedule(); });
    FEdit = popCommands->Add("Edit Appointment", [this] { LoadOpenPlannerForm(Cell("Planner ID")); });
    FSchedule = popCommands->Add("Schedule as Appointment", [this] { OpenItem("SCHEDULEAPPOINTMENT"); });
    popCommands->addSeparator();
    FDelete = popCommands->Add("Delete Task", [this] { DeleteTickedTasks(*viewGridSQL); });
    InitializeSmoothMenuFromPopup(*mnuMain->Insert(mnuMain->IndexOf(FSelectMenuItem) + 1, "Options"), viewGridSQL,
                                  *popCommands);
    TBaseViewGridForm::FormCreate();

    viewGridSQL->SetJexSQLProcedure(TaskListProcedure());
    viewGridSQL->SetAgenda();
    viewGridSQL->SetRowColours(RowColour(Setting::TasksGridEvenRowColor, Qt::white),
                               RowColour(Setting::TasksGridOddRowColor, QColor(0xEE, 0xEE, 0xEE)));
    viewGridSQL->OnClick = [this] { OfferCommands(); };
    SelectOwnCalendar(*pdcbUser);
}

void TfrmViewTasks::FormShow()
{
    TBaseViewGridForm::FormShow();
    SetEnabled(pdcbUser, MayUseOtherCalendars());
    ShowDay(QDate::currentDate());
}

// ---- What is shown

void TfrmViewTasks::ShowDay(QDate day)
{
    MonthView->SetDay(day);
    radToday->SetLabel("Tasks for " + DateText(day));
    Search();
}

void TfrmViewTasks::FollowTheDay(QDate before)
{
    if (MonthView->selectedDate() == before)
        ShowDay(QDate::currentDate());
}

void TfrmViewTasks::ShowBusyDays()
{
    MonthView->SetBusyDays(DaysWithItems(MonthView->FirstShown(), MonthView->LastShown(), pdcbUser->GetCDCode()));
}

void TfrmViewTasks::ChooseView()
{
    const bool ofDay = radToday->GetChecked();
    SetEnabled(MonthView, ofDay);
    SetEnabled(bToday, ofDay);
    Search();
}

void TfrmViewTasks::Search()
{
    if (FSearching)
        return;
    const QScopedValueRollback searching(FSearching, true);
    ShowBusyDays();
    const bool ofDay = radToday->GetChecked(), pastDue = radPastDue->GetChecked();
    const QString whose = Sql("?, ?, ", pdcbUser->GetCDCode(), ckAutoPlanner->GetChecked());
    const QString before =
        std::exchange(FShown, whose + Sql("?, ?, ?", pastDue, ofDay ? MonthView->selectedDate() : QDate(), ofDay));
    // The server may be in another time zone: what is past due is so by this workstation's clock.
    const QString parameters = pastDue ? whose + Sql("1, ?, 0", DateTime::Now()) : FShown;
    if (FShown == before) {
        viewGridSQL->BringParametersUpToDate(parameters);
        viewGridSQL->ReadAgain(); // the ticked ones are still to be done
    } else {
        viewGridSQL->SetJexSQLParameters(parameters);
        viewGridSQL->RefreshSQL();
    }
}

// ---- Commands

QString TfrmViewTasks::Cell(const char *column, int row) const
{
    return row > 0 || viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText(column, row) : QString();
}

void TfrmViewTasks::CheckboxEvent(bool ticked, int column, int row)
{
    TBaseViewGridForm::CheckboxEvent(ticked, column, row);
    OfferCommands();
}

void TfrmViewTasks::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    OfferCommands();
}

void TfrmViewTasks::OfferCommands()
{
    const bool any = viewGridSQL->GetRow() > 0, isTask = any && Cell("Actual") == u"Task";
    FComplete->setText(isTask ? "Complete Suggested Task" : "Complete Appointment");
    FDelete->setText(isTask ? "Delete Selected Task(s)" : "Delete Selected Appointment(s)");
    const bool career = Cell("Agenda Type").compare(u"Career", Qt::CaseInsensitive) == 0;
    const bool isStored = !Cell("Planner ID").isEmpty(); // else a call that the automatic planner proposes
    FComplete->setEnabled(any && (!career || MayOpen(CareerProcess)));
    FReschedule->setEnabled(isTask && isStored);
    FEdit->setEnabled(any && !isTask);
    FSchedule->setEnabled(isTask && isStored && TickedRows().size() < 2);
    FDelete->setEnabled(isStored && Cell("Event Code") != u"PF" && HereIAm1->MayDelete());
}

std::vector<int> TfrmViewTasks::TickedRows() const
{
    std::vector<int> rows;
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        if (Cell("Select", row) == u"1")
            rows.push_back(row);
    return rows;
}

std::vector<int> TfrmViewTasks::ChosenRows() const
{
    const std::vector<int> ticked = TickedRows();
    return ticked.empty() && viewGridSQL->GetRow() > 0 ? std::vector{viewGridSQL->GetRow()} : ticked;
}

QStringList TfrmViewTasks::KeysOf(const std::vector<int> &rows) const
{
    QStringList keys;
    for (const int row : rows)
        if (const QString key = Cell("Planner ID", row); !key.isEmpty())
            keys << key;
    return keys;
}

void TfrmViewTasks::OpenItem(const QString &formType)
{
    OpenTask(*viewGridSQL, formType);
}

void TfrmViewTasks::Complete()
{
    const std::vector<int> rows = ChosenRows();
    const QStringList keys = KeysOf(rows);
    if (keys.isEmpty()) {
        viewGridSQL->DecidesNothing(Facts);
        if (!StillAsShown(*viewGridSQL, rows)) // a colleague may have called
            return;
        QStringList contacts; // the list changes with each report
        for (const int row : rows)
            contacts << Cell("Contact ID", row);
        return void(std::ranges::all_of(contacts, ReportPlannedCall));
    }
    const int first = rows.front();
    const QString event = Cell("Event Code", first), type = Cell("Agenda Type", first);
    if (std::ranges::any_of(
            rows, [&](int row) { return Cell("Event Code", row) != event || Cell("Agenda Type", row) != type; })) {
        ShowMessageBox({.Text = "Can only mass complete tasks of the same event and type", .Type = TMsgType::Error});
        return;
    }
    if (type.compare(u"Career", Qt::CaseInsensitive) == 0) {
        OpenScreen(CareerProcess,
                   {.Key = Cell("Order ID", first), .Context = Cell("Employee ID", first), .More = {event, keys[0]}});
        Search();
    } else if (keys.size() > 1)
        LoadCompletePlannerForm({.Event = event, .Tasks = keys});
    else
        LoadCompleteAgendaForm(keys[0], event);
}

void TfrmViewTasks::Reschedule()
{
    std::vector<int> rows = TickedRows();
    if (rows.empty())
        return OpenItem("RESCHEDULETASK");
    const auto appointments = std::erase_if(rows, [this](int row) { return Cell("Actual", row) != u"Task"; });
    const QStringList tasks = OfOpenBranches("PLANNER", KeysOf(rows));
    if (tasks.isEmpty() || !MayChange("AG01"))
        return;
    const auto change = AskDateChange("Change Task Dates", "Schedule Date", "Tasks", QDate::currentDate());
    if (!change)
        return;
    // The time of day stays.
    const QString days = change->Date.isValid() ? Sql("DATEDIFF(day, DatetimeSuggested, ?)", change->Date)
                                                : QString::number(change->Days);
    viewGridSQL->DecidesNothing(Facts);
    if (!Act(*viewGridSQL, rows, [&] {
            db1->ExecuteCommand("UPDATE Planner SET DatetimeSuggested = DATEADD(day, " + days +
                                ", DatetimeSuggested) WHERE PlannerKey IN (" + BuildSQLInList(tasks) + ')');
        }))
        return;
    if (appointments > 0)
        ShowMessageBox(
            {.Text = "The times of appointments can't be changed together. Please edit them one at a time."});
    for (const int row : rows)
        viewGridSQL->SetCellText("Select", "0", row);
    PlannerHasChanged();
}

bool OpenTask(TJexGridSQL &tasks, const QString &formType)
{
    if (tasks.GetRow() == 0)
        return false;
    if (const QString key = tasks.CellText("Planner ID"); !key.isEmpty())
        return LoadCompletePlannerForm({.FormType = formType, .PlannerID = key});
    tasks.DecidesNothing(Facts);
    return StillAsShown(tasks) && ReportPlannedCall(tasks.CellText("Contact ID"));
}

void DeleteTickedTasks(TJexGridSQL &tasks)
{
    for (int row = 1; row <= tasks.GetRowCount(); ++row)
        if (tasks.CellText("Event Code", row) == u"PF")
            tasks.SetCellText("Select", "0", row);
    QStringList keys = TickedValues(tasks, "Select", "Planner ID");
    keys.removeAll(QString()); // calls that the automatic planner proposes
    if (keys.isEmpty()) {
        ShowMessageBox({.Text = "Please select at least one item to delete"});
        return;
    }
    tasks.DecidesNothing(Facts);
    if (!Act(tasks, tasks.TickedRows("Select"), [&] {
            db1->ExecuteDeleteCommand("DELETE FROM Planner WHERE PlannerKey IN (" + BuildSQLInList(keys) + ')');
        }))
        return;
    for (int row = 1; row <= tasks.GetRowCount(); ++row)
        if (const QString key = tasks.CellText("Planner ID", row);
            keys.contains(key) && tasks.CellText("Actual", row) != u"Task")
            AppointmentDeleted(key);
    PlannerHasChanged();
}
