#pragma once

#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxMemo.h"
#include "employees/details/EmpPast.h"

// A firm that an employee has worked for, and what it says of the employee.
class TfrmEmpPastEmployer : public TEmpPastForm
{
public:
    TfrmEmpPastEmployer() : TEmpPastForm("EM04", "EmployeePastEmployer", "frmEmployeePastEmployer", "Past_Employer_ID")
    {
    }

    TJexxEdit *pdeCompany = Own<TJexxEdit>("pdeCompany"), *pdeJobTitle = Own<TJexxEdit>("pdeJobTitle");
    TJexCheckbox *pdckPartTime = Own<TJexCheckbox>("pdckPartTime");
    TJexxMemo *pdmemoJobDescription = Own<TJexxMemo>("pdmemoJobDescription");
    TJexxEdit *pdeSupervisor = Own<TJexxEdit>("pdeSupervisor");
    TJexxEdit *pdeSupervisorTitle = Own<TJexxEdit>("pdeSupervisorTitle");
    TJexCombo *pdcbTermination = Own<TJexCombo>("pdcbTermination");
    TJexxMemo *pdmemoTermination = Own<TJexxMemo>("pdmemoTermination");
    TJexNumEdit *pdnumStartPay = Own<TJexNumEdit>("pdnumStartPay"), *pdnumEndPay = Own<TJexNumEdit>("pdnumEndPay");
    QLabel *lblStartPay = Own<QLabel>("lblStartPay"), *lblEndPay = Own<QLabel>("lblEndPay"); // for a year
    TJexxEdit *pdeBusinessType = Own<TJexxEdit>("pdeBusinessType"), *pdeHowGotJob = Own<TJexxEdit>("pdeHowGotJob");
    TJexxEdit *pdeHiringPerson = Own<TJexxEdit>("pdeHiringPerson");
    TJexxEdit *pdeHiringPersonTitle = Own<TJexxEdit>("pdeHiringPersonTitle");

    TJexCheckbox *pdckReferenceAllowed = Own<TJexCheckbox>("pdckReferenceAllowed");
    TJexxEdit *pdeContactName = Own<TJexxEdit>("pdeContactName"), *pdeContactTitle = Own<TJexxEdit>("pdeContactTitle");
    TJexCombo *pdcbReferenceUser = Own<TJexCombo>("pdcbReferenceUser");
    TJexCombo *pdcbPerformance = Own<TJexCombo>("pdcbPerformance"), *pdcbAttitude = Own<TJexCombo>("pdcbAttitude");
    TJexCombo *pdcbAttendance = Own<TJexCombo>("pdcbAttendance"), *pdcbRehire = Own<TJexCombo>("pdcbRehire");
    TJexxMemo *pdmemoResults = Own<TJexxMemo>("pdmemoResults");

protected:
    void DesignFields(Page &page) override;
    void RecordLoaded() override;

private:
    void DesignReference(Page &group);
    void ShowYearlyPay();
};
