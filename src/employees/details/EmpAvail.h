#pragma once

#include "controls/fields/JexButton.h"
#include "employees/details/AvailabilityFields.h"
#include "employees/details/EmpDetail.h"

// The availability of an employee. Where the employee has a schedule of single hours, it takes the place of the shifts
// of the week.
class TfrmEmpAvail : public TEmpDetailForm, public TAvailabilityFields
{
public:
    TfrmEmpAvail()
        : TEmpDetailForm("EM12", "EmployeeAvailability", "frmEmployeeAvailability"), TAvailabilityFields(*this, "")
    {
    }
    void FormActivate() override;

    TJexxDate *pdmeLastDate = Own<TJexxDate>("pdmeLastDate");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2");
    QWidget *tsShifts = Own<QWidget>("tsShifts"), *tsMicroAvail = Own<QWidget>("tsMicroAvail");
    QLabel *lblScheduled = Own<QLabel>("lblScheduled"), *lblRemaining = Own<QLabel>("lblRemaining");
    TJexButton *btnCalendar = Own<TJexButton>("btnCalendar");

protected:
    void DesignFields(Page &page) override;
    void PrepareNewRecord() override { SelectDefaultShifts(); }

private:
    void CheckDates(TJexxDate *left);
};
