#include "screens/shared/CalendarViews.h"

#include "controls/calendars/MonthIndex.h"
#include "controls/layout/Icons.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/Style.h"

#include <QLabel>
#include <QPainter>
#include <QToolButton>
#include <QVBoxLayout>

TCalendarViews::TCalendarViews(TForm &screen, QWidget *page, std::initializer_list<Legend> legend, QWidget *below,
                               const char *days)
{
    DesignViews(screen);
    DesignIndex(screen);
    FDateLabel = screen.Own<QLabel>("lblCalendarDate");
    FDateLabel->setAlignment(Qt::AlignCenter);

    auto *left = new QVBoxLayout;
    left->addWidget(FDateLabel);
    left->addLayout(MakeArrows(page, days));
    left->addWidget(FIndex);
    for (const auto &[text, colour] : legend) {
        auto *label = new QLabel(text);
        label->setAlignment(Qt::AlignCenter);
        label->setStyleSheet(QString("background: %1; padding: 2px").arg(QColor(colour).name()));
        left->addWidget(label);
    }
    if (below)
        left->addWidget(below);
    left->addStretch();
    auto *all = new QHBoxLayout(page);
    all->addLayout(left);
    all->addWidget(pcCalendar, 1);
    SelectDay(QDate::currentDate());
}

// ---- Design

void TCalendarViews::DesignViews(TForm &screen)
{
    pcCalendar = screen.Own<TPageControl>("pcCalendar");
    tsDaily = screen.Own<TTabSheet>("tsDaily", pcCalendar, "Daily");
    tsWeekly = screen.Own<TTabSheet>("tsWeekly", pcCalendar, "Weekly");
    tsMonthly = screen.Own<TTabSheet>("tsMonthly", pcCalendar, "Monthly");
    FDay = screen.Own<THourPlanner>("PlannerDay", 1);
    FWeek = screen.Own<THourPlanner>("PlannerWeek", 7);
    FMonth = screen.Own<TMonthPlanner>("PlannerMonth");
    FViews = {FDay, FWeek, FMonth};
    for (const auto &[sheet, view] :
         {std::pair<TTabSheet *, TPlannerView *>(tsDaily, FDay), {tsWeekly, FWeek}, {tsMonthly, FMonth}}) {
        auto *layout = new QVBoxLayout(sheet);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(view);
        view->OnSelectDay = [this](QDate day) { SelectDay(day); };
        view->OnClick = [this, view](const TPlannerItem *item, const DateTime &when) {
            FChosen = item ? std::optional(*item) : std::nullopt;
            if (view == FDay)
                Fire(OnClickHour, item, when);
        };
        view->OnOpenItem = [this](const TPlannerItem &item) {
            if (OnOpen)
                OnOpen(item);
            else
                pcCalendar->SetActivePage(tsDaily);
        };
        view->OnDblClick = [this](QDate day) {
            if (OnOpenDay)
                OnOpenDay(day);
            else
                pcCalendar->SetActivePage(tsDaily);
        };
    }
    pcCalendar->SetActivePage(tsMonthly);
}

void TCalendarViews::DesignIndex(TForm &screen)
{
    FIndex = screen.Own<TMonthIndex>("MonthIndex");
    On(FIndex, &QCalendarWidget::clicked, [this](const QDate &day) {
        SelectDay(day);
        if (IndexOpensPages && tsDaily->TabVisible())
            pcCalendar->SetActivePage(tsDaily);
    });
    On(FIndex, &QCalendarWidget::currentPageChanged, [this](int year, int month) {
        if (year == FSelected.year() && month == FSelected.month())
            return;
        SelectDay({year, month, 1});
        if (IndexOpensPages)
            pcCalendar->SetActivePage(tsMonthly);
    });
}

QLayout *TCalendarViews::MakeArrows(QWidget *page, const QString &days)
{
    auto *arrows = new QHBoxLayout;
    const auto add = [&](const char *icon, const QString &hint, std::function<void()> click) {
        auto *button = new QToolButton(page);
        button->setIcon(StandardIcon(icon));
        button->setToolTip(hint);
        button->setAutoRaise(true);
        On(button, &QToolButton::clicked, std::move(click));
        arrows->addWidget(button);
    };
    add("up", "First " + days, [this] { GoTo(FDays.empty() ? QDate() : *FDays.begin()); });
    add("left", "Previous " + days + " (Alt+P)", [this] { GoToPrevious(); });
    add("right", "Next " + days + " (Alt+N)", [this] { GoToNext(); });
    add("down", "Last " + days, [this] { GoTo(FDays.empty() ? QDate() : *FDays.rbegin()); });
    return arrows;
}

// ---- Showing

void TCalendarViews::SetItems(const std::vector<TPlannerItem> &items)
{
    std::set<QDate> days;
    for (const TPlannerItem &item : items)
        days.insert(item.Start.Date());
    SetItems(items, items, items, std::move(days));
}

void TCalendarViews::SetItems(std::vector<TPlannerItem> ofDay, std::vector<TPlannerItem> ofWeek,
                              std::vector<TPlannerItem> ofMonth, std::set<QDate> busyDays)
{
    FDay->SetItems(std::move(ofDay));
    FWeek->SetItems(std::move(ofWeek));
    FMonth->SetItems(std::move(ofMonth));
    FDays = std::move(busyDays);
    FIndex->SetBusyDays(FDays);
    FChosen.reset();
}

void TCalendarViews::ShowHour(int hour)
{
    FDay->ShowHour(hour);
    FWeek->ShowHour(hour);
}

void TCalendarViews::ShowFirstShift()
{
    int first = 24;
    for (const TPlannerItem &item : FDay->Items())
        first = std::min(first, item.Start.Time().hour());
    if (std::exchange(FFirstShift, first) != first) // else the user has perhaps gone on to a later one
        ShowHour(first < 24 ? first : 7);
}

void TCalendarViews::SetWorkday(int start, int end)
{
    FDay->SetWorkday(start, end);
    FWeek->SetWorkday(start, end);
}

void TCalendarViews::ShowMonthAlone()
{
    for (TTabSheet *sheet : {tsDaily, tsWeekly})
        sheet->SetTabVisible(false);
    pcCalendar->SetTabsVisible(false);
}

const TPlannerItem *TCalendarViews::ItemOn(QDate day) const
{
    const auto found =
        std::ranges::find_if(FMonth->Items(), [&](const TPlannerItem &item) { return item.Start.Date() == day; });
    return found == FMonth->Items().end() ? nullptr : &*found;
}

void TCalendarViews::SelectDay(QDate day)
{
    FSelected = day;
    FChosen.reset();
    for (TPlannerView *view : FViews)
        view->SetDate(day);
    FIndex->setSelectedDate(day);
    FDateLabel->setText(FormatDateTime("dddd, mmmm d, yyyy", day));
    Fire(OnSelectDay, day);
}

void TCalendarViews::GoTo(QDate day)
{
    if (day.isValid())
        SelectDay(day);
}

void TCalendarViews::GoToNext()
{
    const auto next = FDays.upper_bound(FSelected);
    GoTo(next == FDays.end() ? QDate() : *next);
}

void TCalendarViews::GoToPrevious()
{
    const auto next = FDays.lower_bound(FSelected);
    GoTo(next == FDays.begin() ? QDate() : *std::prev(next));
}

void TCalendarViews::Print(const QString &title) const
{
    constexpr double margin = 12;
    const QSizeF paper = Pages::Letter.transposed();
    auto pages = std::make_shared<Pages>();
    constexpr double top = margin + 8;
    pages->NewPage(paper);
    pages->Text(margin, margin, title, {.Size = 13, .Bold = true}, paper.width() - 2 * margin, TTextSide::Left,
                TTextFit::Cut);
    pages->Drawing({margin, top, paper.width() - 2 * margin, paper.height() - top - margin},
                   [this](QPainter &painter, QSizeF size) {
                       const qreal scale = size.width() / FMonth->width();
                       painter.scale(scale, scale);
                       FMonth->Draw(painter, {0, 0, FMonth->width() - 1, int(size.height() / scale) - 1});
                   });
    ShowPrintPreview({.Title = title, .Document = pages});
}
