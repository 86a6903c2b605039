#pragma once

#include "employees/master/AvailabilityCalendar.h"
#include "orders/orders.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/shared/CalendarViews.h"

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
    void AllowChanges(bool allowed);

    std::function<QString()> EmployeeName; // for titles and questions

private:
    void MakeMenu();
    void ShowPeriods();
    void Apply(const TRecurringHours &hours);
    void SetAvailability();
    void EditAvailability();
    void RepeatAvailability();
    void ClearAll();
    void ClearCurrent();

    TAvailabilityCalendar FCalendar;
    TJexSmoothMenu *EmpCalMenu;
    TCalendarViews FViews;
    std::optional<TRecurringHours> FMostRecent;
};
