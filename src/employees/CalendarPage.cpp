#include "employees/CalendarPage.h"

#include "controls/Icons.h"
#include "controls/ScreenServices.h"
#include "foundation/Formats.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/Style.h"

#include <QCalendarWidget>
#include <QLabel>
#include <QPainter>
#include <QPrinter>
#include <QTextCharFormat>
#include <QToolButton>
#include <QVBoxLayout>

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

QWidget *Legend(const char *text, QRgb colour)
{
    auto *label = new QLabel(text);
    label->setAlignment(Qt::AlignCenter);
    label->setStyleSheet(QString("background: %1; padding: 2px").arg(QColor(colour).name()));
    return label;
}
} // namespace

TCalendarPage::TCalendarPage(TForm &screen, TTabSheet *page) : FScreen(screen)
{
    Design(page);
    MakeMenu();
    SelectDay(QDate::currentDate());
}

// ---- Design

void TCalendarPage::Design(TTabSheet *page)
{
    EmpCalMenu = FScreen.Own<TJexSmoothMenu>("EmpCalMenu");
    pcCalendar = FScreen.Own<TPageControl>("pcCalendar");
    tsDaily = FScreen.Own<TTabSheet>("tsDaily", pcCalendar, "Daily");
    tsWeekly = FScreen.Own<TTabSheet>("tsWeekly", pcCalendar, "Weekly");
    tsMonthly = FScreen.Own<TTabSheet>("tsMonthly", pcCalendar, "Monthly");
    FDay = FScreen.Own<THourPlanner>("PlannerDay", 1);
    FWeek = FScreen.Own<THourPlanner>("PlannerWeek", 7);
    FMonth = FScreen.Own<TMonthPlanner>("PlannerMonth");
    for (const auto &[sheet, view] :
         {std::pair<TTabSheet *, TPlannerView *>(tsDaily, FDay), {tsWeekly, FWeek}, {tsMonthly, FMonth}}) {
        auto *layout = new QVBoxLayout(sheet);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(view);
        view->OnSelectDay = [this](QDate day) { SelectDay(day); };
    }
    FMonth->OnDblClick = FWeek->OnDblClick = [this](QDate) { pcCalendar->SetActivePage(tsDaily); };
    pcCalendar->SetActivePage(tsMonthly);

    FIndex = FScreen.Own<QCalendarWidget>("MonthIndex");
    FIndex->setLocale(QLocale::c());
    FIndex->setFirstDayOfWeek(Qt::Sunday);
    FIndex->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    FIndex->setHorizontalHeaderFormat(QCalendarWidget::SingleLetterDayNames);
    On(FIndex, &QCalendarWidget::clicked, [this](const QDate &day) {
        SelectDay(day);
        pcCalendar->SetActivePage(tsDaily);
    });
    On(FIndex, &QCalendarWidget::currentPageChanged, [this](int year, int month) {
        if (year == FSelected.year() && month == FSelected.month())
            return;
        SelectDay({year, month, 1});
        pcCalendar->SetActivePage(tsMonthly);
    });

    FDateLabel = FScreen.Own<QLabel>("lblCalendarDate");
    FDateLabel->setAlignment(Qt::AlignCenter);
    auto *buttons = new QHBoxLayout;
    const auto button = [&](const char *icon, const char *hint, std::function<void()> click) {
        auto *made = new QToolButton(page);
        made->setIcon(StandardIcon(icon));
        made->setToolTip(hint);
        On(made, &QToolButton::clicked, std::move(click));
        buttons->addWidget(made);
    };
    button("up", "First available day", [this] { GoTo(AvailableDays().empty() ? QDate() : AvailableDays().front()); });
    button("left", "Previous available day (Alt+P)", [this] { GoToPrevious(); });
    button("right", "Next available day (Alt+N)", [this] { GoToNext(); });
    button("down", "Last available day", [this] { GoTo(AvailableDays().empty() ? QDate() : AvailableDays().back()); });

    auto *left = new QVBoxLayout;
    left->addWidget(FDateLabel);
    left->addLayout(buttons);
    left->addWidget(FIndex);
    left->addWidget(Legend("Scheduled", Scheduled));
    left->addWidget(Legend("Available", Available));
    left->addWidget(EmpCalMenu);
    left->addStretch();
    auto *all = new QHBoxLayout(page);
    all->addLayout(left);
    all->addWidget(pcCalendar, 1);
}

void TCalendarPage::MakeMenu()
{
    EmpCalMenu->Add("Set Availability", 0, [this] { SetAvailability(); });
    EmpCalMenu->Add("Edit Availability", 0, [this] { EditAvailability(); });
    EmpCalMenu->Add("Repeat Availability", 0, [this] { RepeatAvailability(); });
    EmpCalMenu->Add("Today", 0, [this] { SelectDay(QDate::currentDate()); });
    EmpCalMenu->Add("Clear All", 0, [this] { ClearAll(); });
    EmpCalMenu->Add("Clear Current", 0, [this] { ClearCurrent(); });
    EmpCalMenu->Add("Print Schedule", 0, [this] { PrintSchedule(); });
}

// ---- Showing

void TCalendarPage::Load(const QString &employeeId)
{
    FCalendar.Load(employeeId);
    ShowPeriods();
    for (THourPlanner *hours : {FDay, FWeek})
        hours->ShowHour(7);
}

void TCalendarPage::ShowPeriods()
{
    std::vector<TPlannerItem> items;
    for (const auto &period : FCalendar.Periods())
        items.push_back(ItemOf(period));
    for (TPlannerView *view : std::initializer_list<TPlannerView *>{FDay, FWeek, FMonth})
        view->SetItems(items);
    QTextCharFormat free;
    free.setFontWeight(QFont::Bold);
    FIndex->setDateTextFormat({}, {});
    for (QDate day : AvailableDays())
        FIndex->setDateTextFormat(day, free);
}

void TCalendarPage::SelectDay(QDate day)
{
    FSelected = day;
    for (TPlannerView *view : std::initializer_list<TPlannerView *>{FDay, FWeek, FMonth})
        view->SetDate(day);
    FIndex->setSelectedDate(day);
    FDateLabel->setText(FormatDateTime("dddd, mmmm d, yyyy", day));
}

std::vector<QDate> TCalendarPage::AvailableDays() const
{
    std::vector<QDate> days;
    for (const auto &period : FCalendar.Periods())
        if (days.empty() || days.back() != period.Start.Date())
            days.push_back(period.Start.Date());
    return days;
}

void TCalendarPage::GoTo(QDate day)
{
    if (day.isValid())
        SelectDay(day);
}

void TCalendarPage::GoToNext()
{
    const std::vector<QDate> days = AvailableDays();
    const auto next = std::ranges::upper_bound(days, FSelected);
    GoTo(next == days.end() ? QDate() : *next);
}

void TCalendarPage::GoToPrevious()
{
    const std::vector<QDate> days = AvailableDays();
    const auto next = std::ranges::lower_bound(days, FSelected);
    GoTo(next == days.begin() ? QDate() : *std::prev(next));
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
    if (const auto hours = ChooseAvailability(FSelected)) {
        Apply(*hours);
        FMostRecent = hours;
    }
}

// The first hours of the selected day that can be changed.
void TCalendarPage::EditAvailability()
{
    const auto &periods = FCalendar.Periods();
    const auto found = std::ranges::find_if(
        periods, [&](const auto &period) { return period.Type == eaAvailable && period.Start.Date() == FSelected; });
    if (found == periods.end())
        return;
    const TAvailabilityCalendar::Period before = *found;
    if (const auto hours = ::EditAvailability(FSelected, before.Start.Time(), before.End.Time())) {
        FCalendar.Remove([&](const auto &period) { return period == before; });
        Apply(*hours);
    }
}

void TCalendarPage::RepeatAvailability()
{
    if (!FMostRecent)
        return;
    TRecurringHours hours = *FMostRecent;
    hours.Last = FSelected.addDays(hours.First.daysTo(hours.Last));
    hours.First = FSelected;
    Apply(hours);
}

void TCalendarPage::ClearAll()
{
    if (FCalendar.Periods().empty() ||
        !MessageMSG2(QString("Delete %1's MicroAvailability calendar?\n\nAssignments will not be deleted, just the "
                             "employee's availability.")
                         .arg(EmployeeName ? EmployeeName() : QString())))
        return;
    FCalendar.Remove([](const auto &) { return true; });
    ShowPeriods();
}

void TCalendarPage::ClearCurrent()
{
    FCalendar.Remove([this](const auto &period) { return period.Start.Date() == FSelected; });
    ShowPeriods();
}

void TCalendarPage::PrintSchedule()
{
    ShowPrintPreview(
        {.Title = EmployeeName ? EmployeeName() : QString(), .Landscape = true, .Paint = [this](QPrinter &printer) {
             QPainter painter(&printer);
             const qreal scale = printer.width() / qreal(FMonth->width());
             painter.scale(scale, scale);
             FMonth->Draw(painter, {0, 0, FMonth->width() - 1, int(printer.height() / scale) - 1});
         }});
}

bool TCalendarPage::TakeKey(int key, Qt::KeyboardModifiers shift)
{
    if (shift == Qt::NoModifier && (key == Qt::Key_F9 || key == Qt::Key_Return || key == Qt::Key_Enter))
        SetAvailability();
    else if (shift == Qt::NoModifier && key == Qt::Key_Delete)
        ClearCurrent();
    else if (shift == Qt::AltModifier && key == Qt::Key_N)
        GoToNext();
    else if (shift == Qt::AltModifier && key == Qt::Key_P)
        GoToPrevious();
    else
        return false;
    return true;
}
