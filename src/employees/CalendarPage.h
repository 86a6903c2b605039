#pragma once

#include "controls/PlannerView.h"
#include "employees/AvailabilityCalendar.h"
#include "orders/orders.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/SmoothMenu.h"

class QCalendarWidget;
class QLabel;
class TForm;

// The calendar page of an employee: by day, week and month, when somebody can work and is at work.
class TCalendarPage
{
public:
    TCalendarPage(TForm &screen, TTabSheet *page);

    void Load(const QString &employeeId);                                // empty for a new employee
    void Save(const QString &employeeId) { FCalendar.Save(employeeId); } // within the record's transaction
    bool Changed() const { return FCalendar.Changed(); }
    void ClearChange() { FCalendar.ClearChange(); }     // once the transaction is committed
    bool TakeKey(int key, Qt::KeyboardModifiers shift); // of the page in front; true: done with it

    std::function<QString()> EmployeeName; // for titles and questions

private:
    void Design(TTabSheet *page);
    void MakeMenu();
    void SelectDay(QDate day);
    void ShowPeriods();
    std::vector<QDate> AvailableDays() const;
    void GoTo(QDate day);
    void GoToPrevious();
    void GoToNext();
    void Apply(const TRecurringHours &hours);
    void SetAvailability();
    void EditAvailability();
    void RepeatAvailability();
    void ClearAll();
    void ClearCurrent();
    void PrintSchedule();

    TForm &FScreen;
    TAvailabilityCalendar FCalendar;
    TJexSmoothMenu *EmpCalMenu;
    TPageControl *pcCalendar;
    TTabSheet *tsDaily, *tsWeekly, *tsMonthly;
    THourPlanner *FDay, *FWeek;
    TMonthPlanner *FMonth;
    QCalendarWidget *FIndex;
    QLabel *FDateLabel;
    QDate FSelected;
    std::optional<TRecurringHours> FMostRecent;
};
