#pragma once

#include "employees/details/EmpPast.h"

// A school that an employee has been to.
class TfrmEmpEducation : public TEmpPastForm
{
public:
    TfrmEmpEducation() : TEmpPastForm("EM11", "EmployeeEducation", "frmEmployeeEducation", "EDUCATION_ID") {}

    TJexxEdit *pdeInstitution = Own<TJexxEdit>("pdeInstitution");
    TJexCombo *pdcbInstitutionType = Own<TJexCombo>("pdcbInstitutionType");
    TJexCombo *pdcbDegree = Own<TJexCombo>("pdcbDegree");
    TJexxEdit *pdeMajorStudy = Own<TJexxEdit>("pdeMajorStudy"), *pdeOtherStudy = Own<TJexxEdit>("pdeOtherStudy");

protected:
    void DesignFields(Page &page) override;
};
