#pragma once

#include "controls/calendars/PlannerView.h"
#include "platform/forms/PageControl.h"

#include <set>

class QLabel;
class TForm;
class TMonthIndex;

// A page with a calendar: its periods by day, week and month, an index of the months, and arrows to the days that have
// any.
class TCalendarViews
{
public:
    struct Legend {
        const char *Text;
        QRgb Colour;
    };
    // Below the index and the legend there is room for a menu of the screen's own.
    // The buttons lead from one busy day to the next, which are called `days`.
    TCalendarViews(TForm &screen, QWidget *page, std::initializer_list<Legend> legend, QWidget *below = nullptr,
                   const char *days = "day with an entry");

    void SetItems(const std::vector<TPlannerItem> &items); // in the order of their beginning
    // For a screen that shows something else in each view.
    void SetItems(std::vector<TPlannerItem> ofDay, std::vector<TPlannerItem> ofWeek, std::vector<TPlannerItem> ofMonth,
                  std::set<QDate> busyDays);
    void ShowHour(int hour); // first, by day and by week
    void ShowFirstShift();   // the earliest hour at which an item begins: a night shift would be below the usual ones
    void SetWorkday(int start, int end);
    void ShowMonthAlone(); // for periods of whole days
    void SelectDay(QDate day);
    QDate Selected() const { return FSelected; }
    const TPlannerItem *ItemOn(QDate day) const;                          // the first that begins there
    const std::optional<TPlannerItem> &Chosen() const { return FChosen; } // the last click was on it
    void GoToPrevious();
    void GoToNext();
    void Print(const QString &title) const; // the month

    TPageControl *pcCalendar;
    TTabSheet *tsDaily, *tsWeekly, *tsMonthly;
    std::function<void(const TPlannerItem &item)> OnOpen; // a double click on one
    std::function<void(QDate day)> OnSelectDay;
    std::function<void(const TPlannerItem *item, const DateTime &when)> OnClickHour; // by day; none: beside them
    bool IndexOpensPages = true;              // a day chosen there comes up with its hours, a month as a whole
    std::function<void(QDate day)> OnOpenDay; // a double click beside them; without it the day's hours come up

private:
    void DesignViews(TForm &screen);
    void DesignIndex(TForm &screen);
    QLayout *MakeArrows(QWidget *page, const QString &days);
    void GoTo(QDate day);

    THourPlanner *FDay, *FWeek;
    TMonthPlanner *FMonth;
    std::vector<TPlannerView *> FViews;
    TMonthIndex *FIndex;
    QLabel *FDateLabel;
    QDate FSelected;
    std::set<QDate> FDays; // with a period
    int FFirstShift = -1;
    std::optional<TPlannerItem> FChosen;
};
