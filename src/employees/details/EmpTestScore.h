#pragma once

#include "controls/fields/JexxMemo.h"
#include "employees/details/EmpDetail.h"

#include <array>

// Up to fifty results of tests, whose names are the agency's own.
class TfrmEmpTestScore : public TEmpDetailForm
{
public:
    TfrmEmpTestScore() : TEmpDetailForm("EM08", "EmployeeTestScore", "frmEmployeeTestScores") {}

    std::array<TJexxEdit *, 50> Scores;
    TJexxMemo *pdmemoComment = Own<TJexxMemo>("pdmemoComment");

protected:
    void DesignFields(Page &page) override;
};
