#pragma once

#include "foundation/database/NamedRow.h"
#include "screens/shared/CalendarViews.h"

// A calendar page of an employee: the hours that are free, and those on orders. From it the records behind them are
// opened, and the free hours of a day changed.
class TEmployeeCalendar
{
public:
    TEmployeeCalendar(TForm &screen, QWidget *page);
    void Load(const QString &employeeId);
    void SelectDay(QDate day) { FViews.SelectDay(day); }

private:
    void Add(const TNamedRow &row, std::vector<TPlannerItem> &items);
    void ChangeDay(QDate day);
    TCalendarViews FViews;
    QString FEmployeeID;
};
