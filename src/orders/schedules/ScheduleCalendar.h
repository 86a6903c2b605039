#pragma once

#include "screens/bases/BaseOKCancelForm.h"
#include "screens/shared/CalendarViews.h"

// Scheduled days in a calendar, with a line about the selected one.
class TScheduleCalendar : public TBaseOKCancelForm
{
public:
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void SelectDay(QDate day) { FViews.SelectDay(day); }

    QLabel *lblDay = Own<QLabel>("lblDay");

protected:
    explicit TScheduleCalendar(std::initializer_list<TCalendarViews::Legend> legend);
    TMenuItem *AddCommand(const char *caption, std::function<void()> run = {}); // before "Today"

    virtual void Reload() = 0; // reads the days and shows them
    virtual QString DayText(QDate day) const = 0;
    virtual void OpenDay(QDate day) = 0; // a double click

    QDate Day() const { return FViews.Selected(); }
    void ShowDays(const std::vector<TPlannerItem> &items);

    QWidget *pnlCalendar = Own<QWidget>("pnlCalendar");
    TCalendarViews FViews;

private:
    TMenuItem *FToday;
};

inline constexpr QRgb ShortDay = qRgb(255, 182, 193), FullDay = qRgb(152, 251, 152);
