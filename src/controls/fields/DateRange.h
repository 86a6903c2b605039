#pragma once

#include "controls/layout/JexGroupBox.h"

#include <QDate>
#include <functional>

class QRadioButton;
class QToolButton;
class TJexPopupMenu;
class TJexxDate;

enum TDateRangeMode {
    drRange, // both days are free
    drWeek,  // seven days from the start
    drMonth  // a month from the start
};

// A period of days: two dates, arrows that move it, a menu of usual periods and a calendar of the year.
class TDateRange : public TJexGroupBox
{
public:
    explicit TDateRange(QWidget *parent = nullptr); // today

    QDate GetStartDate() const; // null while the box holds no date
    QDate GetEndDate() const;
    void SetStartDate(QDate date);
    void SetEndDate(QDate date);
    TDateRangeMode GetRangeMode() const;
    void SetRangeMode(TDateRangeMode mode);

    void SetDate(QDate date);
    void SetWeek(QDate firstDay);
    void SetMonth(int year, int month);
    void SetYear(int year);
    void SetRange(QDate start, QDate end);
    void ThisMonth();
    void LastMonth();
    void YearToDate();

    QString GetStartDateSQLText() const; // "'01/31/2026'", NULL for no date
    QString GetEndDateSQLText() const;
    QString RangeDisplayText() const; // "Jan 1, 2026 - Jan 31, 2026"

    std::function<void()> OnChange; // once for every change, whatever it moved
    void ShowHelper();              // the calendar

protected:
    void contextMenuEvent(QContextMenuEvent *event) override;
    void changeEvent(QEvent *event) override;

private:
    void Assign(QDate start, QDate end, TDateRangeMode mode);
    void StartChanged();
    void EndChanged();
    void Step(int direction);
    void UpdateDisplay();
    void CreatePopupMenu();

    bool FAssigning = false;
    int FRepeated = 0; // steps since an arrow is held
    TJexxDate *FStartDateEdit, *FEndDateEdit;
    QRadioButton *FModes[3];
    QToolButton *FLeftButton, *FMiddleButton, *FRightButton;
    TJexPopupMenu *FPopup;
};
