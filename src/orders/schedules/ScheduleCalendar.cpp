#include "orders/schedules/ScheduleCalendar.h"

#include "controls/layout/Page.h"

TScheduleCalendar::TScheduleCalendar(std::initializer_list<TCalendarViews::Legend> legend)
    : FViews(*this, pnlCalendar, legend, nullptr, "scheduled day")
{
    resize(Scaled(1000, this), Scaled(700, this));
    pnlCalendar->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    FViews.OnSelectDay = [this](QDate day) { lblDay->setText(DayText(day)); };
    FViews.OnOpenDay = [this](QDate day) { OpenDay(day); };
    FViews.OnOpen = [this](const TPlannerItem &item) { OpenDay(item.Start.Date()); };
    mnuMain->SaveMenu()->SetVisible(false); // every change is stored at once
    FToday = mnuMain->Insert(1, "&Today", 0, [this] { SelectDay(QDate::currentDate()); });
    FToday->SetHint("Go to today");
    mnuMain->Insert(2, "Refresh", 0, [this] { Reload(); });
}

TMenuItem *TScheduleCalendar::AddCommand(const char *caption, std::function<void()> run)
{
    return mnuMain->Insert(mnuMain->IndexOf(FToday), caption, 0, std::move(run));
}

void TScheduleCalendar::Design()
{
    Page page(Content());
    page.Add(pnlCalendar);
    page.Add(lblDay);
}

void TScheduleCalendar::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Reload();
}

void TScheduleCalendar::ShowDays(const std::vector<TPlannerItem> &items)
{
    FViews.SetItems(items);
    FViews.ShowFirstShift();
    lblDay->setText(DayText(Day()));
}

void TScheduleCalendar::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (shift == Qt::NoModifier && key == Qt::Key_F5)
        Reload();
    else if (shift == Qt::AltModifier && key == Qt::Key_N)
        FViews.GoToNext();
    else if (shift == Qt::AltModifier && key == Qt::Key_P)
        FViews.GoToPrevious();
    else
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    key = 0;
}
