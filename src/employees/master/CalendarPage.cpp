#include "employees/master/CalendarPage.h"

#include "controls/services/ScreenServices.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Form.h"

namespace
{
constexpr QRgb Scheduled = qRgb(88, 216, 216), Available = qRgb(230, 102, 230);

TPlannerItem ItemOf(const TAvailabilityCalendar::Period &period)
{
    const auto time = [](const DateTime &when) { return FormatDateTime("h:nn AM/PM", when); };
    const QString hours = time(period.Start) + " - " + time(period.End);
    if (period.Type == eaAvailable)
        return {period.Start, period.End, "Available\n" + hours, QColor(Available)};
    return {period.Start, period.End, period.Text + '\n' + hours, QColor(Scheduled)};
}
} // namespace

TCalendarPage::TCalendarPage(TForm &screen, TTabSheet *page)
    : EmpCalMenu(screen.Own<TJexSmoothMenu>("EmpCalMenu")),
      FViews(screen, page, {{"Scheduled", Scheduled}, {"Available", Available}}, EmpCalMenu, "available day")
{
    MakeMenu();
}

void TCalendarPage::MakeMenu()
{
    EmpCalMenu->Add("Set Availability", 0, [this] { SetAvailability(); });
    EmpCalMenu->Add("Edit Availability", 0, [this] { EditAvailability(); });
    EmpCalMenu->Add("Repeat Availability", 0, [this] { RepeatAvailability(); });
    EmpCalMenu->Add("Today", 0, [this] { FViews.SelectDay(QDate::currentDate()); });
    EmpCalMenu->Add("Clear All", 0, [this] { ClearAll(); });
    EmpCalMenu->Add("Clear Current", 0, [this] { ClearCurrent(); });
    EmpCalMenu->Add("Print Schedule", 0, [this] { FViews.Print(EmployeeName ? EmployeeName() : QString()); });
}

// ---- Showing

void TCalendarPage::Load(const QString &employeeId)
{
    FCalendar.Load(employeeId);
    ShowPeriods();
    FViews.ShowHour(7);
}

void TCalendarPage::ShowPeriods()
{
    std::vector<TPlannerItem> items;
    for (const auto &period : FCalendar.Periods())
        items.push_back(ItemOf(period));
    FViews.SetItems(items);
}

// ---- Changing

void TCalendarPage::Apply(const TRecurringHours &hours)
{
    for (QDate day : hours.Recurrence.Days(hours.First, hours.Last))
        FCalendar.Add({day, hours.Start}, {hours.End > hours.Start ? day : day.addDays(1), hours.End});
    ShowPeriods();
}

void TCalendarPage::SetAvailability()
{
    if (const auto hours = ChooseAvailability(FViews.Selected())) {
        Apply(*hours);
        FMostRecent = hours;
    }
}

// The chosen hours, else the first of the selected day that can be changed.
void TCalendarPage::EditAvailability()
{
    const auto &periods = FCalendar.Periods();
    const auto &chosen = FViews.Chosen();
    const auto found = std::ranges::find_if(periods, [&](const auto &period) {
        return period.Type == eaAvailable && (chosen ? period.Start == chosen->Start && period.End == chosen->End
                                                     : period.Start.Date() == FViews.Selected());
    });
    if (found == periods.end())
        return;
    const TAvailabilityCalendar::Period before = *found;
    if (const auto hours = ::EditAvailability(FViews.Selected(), before.Start.Time(), before.End.Time())) {
        FCalendar.Remove([&](const auto &period) { return period == before; });
        Apply(*hours);
    }
}

void TCalendarPage::RepeatAvailability()
{
    if (!FMostRecent)
        return;
    TRecurringHours hours = *FMostRecent;
    hours.Last = FViews.Selected().addDays(hours.First.daysTo(hours.Last));
    hours.First = FViews.Selected();
    Apply(hours);
}

void TCalendarPage::ClearAll()
{
    if (FCalendar.Periods().empty() ||
        !MessageMSG2(
            QString(
                "Delete %1's MicroAvailability calendar?\n\nAssignments will not be deleted, just the employee's availability.")
                .arg(EmployeeName ? EmployeeName() : QString())))
        return;
    FCalendar.Remove([](const auto &) { return true; });
    ShowPeriods();
}

void TCalendarPage::ClearCurrent()
{
    FCalendar.Remove([this](const auto &period) { return period.Start.Date() == FViews.Selected(); });
    ShowPeriods();
}

void TCalendarPage::AllowChanges(bool allowed)
{
    for (const char *caption :
         {"Set Availability", "Edit Availability", "Repeat Availability", "Clear All", "Clear Current"})
        EmpCalMenu->MenuItemByCaption(caption)->SetEnabled(allowed);
}

bool TCalendarPage::TakeKey(int key, Qt::KeyboardModifiers shift)
{
    const auto click = [this](const char *caption) { EmpCalMenu->Click(EmpCalMenu->MenuItemByCaption(caption)); };
    if (shift == Qt::NoModifier && (key == Qt::Key_F9 || IsEnter(key)))
        click("Set Availability");
    else if (shift == Qt::NoModifier && key == Qt::Key_Delete)
        click("Clear Current");
    else if (shift == Qt::AltModifier && key == Qt::Key_N)
        FViews.GoToNext();
    else if (shift == Qt::AltModifier && key == Qt::Key_P)
        FViews.GoToPrevious();
    else
        return false;
    return true;
}
