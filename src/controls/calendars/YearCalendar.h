#pragma once

#include <QDate>
#include <QWidget>
#include <functional>

class QLabel;
class QScrollBar;
class TJexDateEdit;

// Twelve months, a quarter in each row, in which a range of days is chosen: by a click on a day, a month, a quarter, a
// double click on a week, with Shift or the right button to extend, by dragging, or by typing the two dates.
class TYearCalendar : public QWidget
{
public:
    explicit TYearCalendar(QWidget *parent = nullptr);

    QDate StartDate() const { return FStartDate; } // today at first; never after the end
    QDate EndDate() const { return FEndDate; }
    void SetStartDate(QDate date);
    void SetEndDate(QDate date);
    void SetYears(int first, int last);
    void ShowDate(QDate date); // scrolls to it
    QDate FirstMonth() const { return FTopMonth; }
    QString Summary() const; // "1/1/2026  to  1/31/2026"

    std::function<void()> OnStartDateChange, OnEndDateChange;

private:
    class Months;
    void Choose(QDate start, QDate end);
    void Display();
    void SetTopMonth(QDate month);
    void TodayClick();

    QDate FStartDate, FEndDate, FTopMonth;
    int FMinYear = 1950, FMaxYear = 2049;
    bool FDisplaying = false;
    Months *FMonths;
    QScrollBar *FScrollBar;
    TJexDateEdit *FStartDateEdit, *FEndDateEdit;
    QLabel *FDateLabel;
};

QDate SundayBefore(QDate date); // the first day of its week
