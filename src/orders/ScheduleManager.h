#pragma once

#include "orders/OrderSchedule.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/BaseScrollForm.h"
#include "screens/CalendarViews.h"

// The days of an advanced schedule in a calendar, to be changed there: those on which an order needs people, or those
// on which an assignment takes place.
class TfrmAdvancedScheduleManager : public TBaseScrollForm
{
public:
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void SelectDay(QDate day) { FViews.SelectDay(day); }

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    QLabel *lblInstructions = Own<QLabel>("lblInstructions"), *lblDay = Own<QLabel>("lblDay"),
           *lblTotal = Own<QLabel>("lblTotal"), *lblCurrentSchedule = Own<QLabel>("lblCurrentSchedule");

protected:
    TfrmAdvancedScheduleManager(const QString &orderId, const char *instructions,
                                std::initializer_list<TCalendarViews::Legend> legend);
    void AddLastCommands();

    virtual void Reload() = 0; // reads the days and shows them
    virtual QString DayText(QDate day) const = 0;
    virtual void OpenDay(QDate day) = 0; // a double click
    virtual void ClearDay() = 0;
    virtual void ShowDetails() = 0;

    QDate Day() const { return FViews.Selected(); }
    // Errors are told with these words before them. The days are read again in any case.
    void Change(const char *operation, const std::function<void()> &change);

    const QString FOrderID;
    QWidget *pnlCalendar = Own<QWidget>("pnlCalendar");
    TCalendarViews FViews;
};

// The schedule of an order, or the one that its match is to assume.
class TfrmOrderScheduleManager : public TfrmAdvancedScheduleManager
{
public:
    TfrmOrderScheduleManager(const QString &orderId, TOrderSchedule::TKind kind);
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

protected:
    void Reload() override;
    QString DayText(QDate day) const override;
    void OpenDay(QDate day) override;
    void ClearDay() override;
    void ShowDetails() override;

private:
    void Schedule();
    void ShowPlan();
    void Apply(const std::vector<QDate> &days);
    void ClearAll();
    TOrderSchedule FSchedule;
    TShiftPlan FPlan; // the last one: double clicks give it to other days
};

// The days of one assignment, among all days of its order and the employee's others.
class TfrmAssignmentScheduleManager : public TfrmAdvancedScheduleManager
{
public:
    TfrmAssignmentScheduleManager(const QString &orderId, const QString &employeeId, const QString &assignmentId);
    void FormCreate() override;
    void AssignMatchingDays();

protected:
    void Reload() override;
    QString DayText(QDate day) const override;
    void OpenDay(QDate day) override;
    void ClearDay() override;
    void ShowDetails() override;

private:
    enum TState { ThisAssignment, OtherAssignment, OtherOrder, NotAssigned };
    struct TDay : TShift {
        TState State = NotAssigned;
        QString OrderID, Note;
    };
    const TDay *OrderDay(QDate day) const; // of this order
    void RemoveFromAllDays();
    const QString FEmployeeID, FAssignmentID, FEmployeeName;
    std::vector<TDay> FDays;
    std::unique_ptr<class RecordLock> FLock; // as long as the screen is open
};

inline constexpr char ScheduleLock[] = "Advanced schedule for order"; // one user at a time changes it
inline constexpr QRgb ShortDay = qRgb(255, 182, 193), FullDay = qRgb(152, 251, 152);
QString TimesOf(const TShift &shift); // "8:30 AM - 4:30 PM"
