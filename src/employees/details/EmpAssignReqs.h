#pragma once

#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "employees/details/EmpCode.h"

// A requirement of assignments that an employee meets, and since when.
class TfrmEmpAssignReqs : public TEmpCodeForm
{
public:
    TfrmEmpAssignReqs()
        : TEmpCodeForm("EM34", "EmployeeAssignmentRequirements", "frmEmpAssignReqs", "Assignment_Requirement")
    {
    }

    TJexxDate *pdmeDateMet = Own<TJexxDate>("pdmeDateMet");
    TJexxMemo *pdmemoComment = Own<TJexxMemo>("pdmemoComment");

protected:
    void DesignFields(Page &page) override;
};
