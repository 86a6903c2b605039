#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexxMemo.h"
#include "employees/details/EmpDetail.h"

// What the interviewer thinks of an applicant.
class TfrmEmpInterviewSummary : public TEmpDetailForm
{
public:
    TfrmEmpInterviewSummary() : TEmpDetailForm("EM10", "EmployeeInterviewSummary", "frmEmployeeInterviewSummary") {}

    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    TJexDateTime *pddtDate = Own<TJexDateTime>("pddtDate");
    TJexCombo *pdcbCom = Own<TJexCombo>("pdcbCom"), *pdcbPenmanship = Own<TJexCombo>("pdcbPenmanship");
    TJexCombo *pdcbComposure = Own<TJexCombo>("pdcbComposure"), *pdcbGrooming = Own<TJexCombo>("pdcbGrooming");
    TJexCombo *pdcbSpeech = Own<TJexCombo>("pdcbSpeech"), *pdcbAttire = Own<TJexCombo>("pdcbAttire");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2");
    TJexxEdit *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxMemo *pdmemoMonitor = Own<TJexxMemo>("pdmemoMonitor"), *pdmemoComment = Own<TJexxMemo>("pdmemoComment");

protected:
    void DesignFields(Page &page) override;
    void PrepareNewRecord() override;
};
