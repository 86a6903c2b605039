/*
 * Declares the availability screen, whose row is loaded and saved by TEmpDetailForm. The controls
 * are created by the member initialisers, apart from the weekday combos, and DesignFields ties
 * them to columns. FormActivate picks the panel to show each time the user comes back.
 */
#pragma once

#include "controls/JexButton.h"
#include "controls/JexCheckbox.h"
#include "controls/JexCombo.h"
#include "controls/JexNumEdit.h"
#include "controls/JexxDate.h"
#include "controls/JexxMemo.h"
#include "employees/EmpDetail.h"

#include <array>

// When and how an employee can work, and for what pay. Where the employee has a schedule of single hours, it takes the
// place of the shifts of the week.
class TfrmEmpAvail : public TEmpDetailForm
{
public:
    TfrmEmpAvail() : TEmpDetailForm("EM12", "EmployeeAvailability", "frmEmployeeAvailability") {}
    void FormActivate() override;

    TJexxDate *pdmeFirstDate = Own<TJexxDate>("pdmeFirstDate"), *pdmeLastDate = Own<TJexxDate>("pdmeLastDate");
    TJexNumEdit *pdnumWage = Own<TJexNumEdit>("pdnumWage"), *pdnumSalary = Own<TJexNumEdit>("pdnumSalary");
    TJexNumEdit *pdneWageDesired = Own<TJexNumEdit>("pdneWageDesired");
    TJexNumEdit *pdneSalaryDesired = Own<TJexNumEdit>("pdneSalaryDesired");
    TJexNumEdit *pdnumHour = Own<TJexNumEdit>("pdnumHour"), *pdnumTravel = Own<TJexNumEdit>("pdnumTravel");
    TJexCombo *pdcbTransport = Own<TJexCombo>("pdcbTransport"), *pdcbNotice = Own<TJexCombo>("pdcbNotice");
    TJexCombo *pdcbDuration = Own<TJexCombo>("pdcbDuration");
    TJexCheckbox *pdckOvertime = Own<TJexCheckbox>("pdckOvertime"), *pdckLayOff = Own<TJexCheckbox>("pdckLayOff");
    TJexCheckbox *pdckStudent = Own<TJexCheckbox>("pdckStudent");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2");
    // Filled by DesignFields and unusable before that. PrepareNewRecord runs over them, so the
    // layout has to come before the loading.
    std::array<TJexCombo *, 7> Shifts; // Monday first
    TJexxMemo *pdmemoRestriction = Own<TJexxMemo>("pdmemoRestriction");
    // After FormActivate one of these is set visible and the other hidden.
    QWidget *tsShifts = Own<QWidget>("tsShifts"), *tsMicroAvail = Own<QWidget>("tsMicroAvail");
    QLabel *lblScheduled = Own<QLabel>("lblScheduled"), *lblRemaining = Own<QLabel>("lblRemaining");
    TJexButton *btnCalendar = Own<TJexButton>("btnCalendar");

protected:
    void DesignFields(Page &page) override;
    void PrepareNewRecord() override;

private:
    // The order of arguments matters: wage is multiplied to get salary, and salary divided to get
    // wage.
    void KeepInStep(TJexNumEdit *wage, TJexNumEdit *salary);
    // The parameter is the field the user has just left, not the left-hand date.
    void CheckDates(TJexxDate *left);
};
