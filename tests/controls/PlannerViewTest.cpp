// Calendars: a day, a week, a month.
#include "controls/calendars/PlannerView.h"
#include "controls/calendars/MonthIndex.h"
#include "support/ScreenTest.h"

namespace
{
class PlannerView : public ScreenTest
{
protected:
    PlannerView()
    {
        Month.resize(700, 600);
        Month.SetDate({2031, 3, 12});
        Month.show();
    }
    TMonthPlanner Month;
    const QPoint LastCell{690, 590}; // 4/5/2031, until it is clicked
};
} // namespace

TEST_F(PlannerView, ADoubleClickMeansTheDayThatWasPressed)
{
    QDate opened;
    Month.OnDblClick = [&](QDate day) { opened = day; };
    DoubleClickAt(Month.viewport(), LastCell);
    EXPECT_EQ(opened, QDate(2031, 4, 5)); // although the view shows April by now
    EXPECT_EQ(Month.Date(), opened);
}

TEST_F(PlannerView, APeriodOffersItsCommands)
{
    int runs = 0;
    const DateTime start(QDate(2031, 4, 5), QTime(8, 0));
    TPlannerItem item{start, start.AddMinutes(60), "Work\nfrom eight", Qt::green};
    item.Commands = {{"Open", [&] { ++runs; }}, {"Other", {}}};
    Month.SetItems({item});
    const QPoint place = LastCell - QPoint(40, 50); // below the day's number
    DoubleClickAt(Month.viewport(), place);
    EXPECT_EQ(runs, 1);
}

TEST_F(PlannerView, WhatIsUrgentIsSeenAmongMany)
{
    const DateTime start(QDate(2031, 4, 5), QTime(8, 0));
    std::vector<TPlannerItem> items(9, {start, start.AddMinutes(60), "Filled\n", Qt::green});
    std::string opened;
    Month.OnOpenItem = [&](const TPlannerItem &item) { opened = item.Text.toStdString(); };
    items.back() = {
        .Start = start, .End = start.AddMinutes(60), .Text = "Short\n", .Colour = Qt::red, .ComesFirst = true};
    Month.SetItems(items);
    DoubleClickAt(Month.viewport(), LastCell - QPoint(40, 50));
    EXPECT_EQ(opened, "Short\n");
}

TEST_F(PlannerView, AYearCountsWhenAllOfItIsTyped)
{
    TMonthIndex index;
    index.SetDay({2026, 5, 4});
    index.show();
    QList<QDate> days;
    index.OnSelectDay = [&](QDate day) { days << day; };
    Click(index.findChild<QWidget *>("qt_calendar_yearbutton"));
    Type(index.findChild<QWidget *>("qt_calendar_yearedit"), "2031");
    Press(Qt::Key_Return);
    EXPECT_EQ(days, QList{QDate(2031, 5, 1)});
}
