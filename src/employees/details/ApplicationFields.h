#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "employees/details/FieldSet.h"

class Page;

// What an applicant tells of source, licence, drug tests and convictions.
struct TApplicationFields : FieldSet {
    using FieldSet::FieldSet;

    TJexxDate *pdmeApplicationDate = Make<TJexxDate>("pdmeApplicationDate");
    TJexCombo *pdcbRecruitingSource = Make<TJexCombo>("pdcbRecruitingSource");
    TJexxEdit *pdeRecruitingDetails = Make<TJexxEdit>("pdeRecruitingDetails");
    TJexCombo *pdcbLifting = Make<TJexCombo>("pdcbLifting");
    TJexCheckbox *pdckSmoking = Make<TJexCheckbox>("pdckSmoking");
    TJexxEdit *pdeUser1 = Make<TJexxEdit>("pdeUser1"), *pdeUser2 = Make<TJexxEdit>("pdeUser2");
    TJexxEdit *pdeUser3 = Make<TJexxEdit>("pdeUser3");
    TJexxMemo *pdmemoComment = Make<TJexxMemo>("pdmemoComment");
    TJexxEdit *pdeLicenseNumber = Make<TJexxEdit>("pdeLicenseNumber");
    TJexCombo *pdcbLicenseState = Make<TJexCombo>("pdcbLicenseState");
    TJexCheckbox *pdckDrugTest = Make<TJexCheckbox>("pdckDrugTest");
    TJexxDate *pdmeDrugTestDate = Make<TJexxDate>("pdmeDrugTestDate");
    TJexCombo *pdcbDrugTestResult = Make<TJexCombo>("pdcbDrugTestResult");
    TJexxMemo *pdmemoDrugTest = Make<TJexxMemo>("pdmemoDrugTest");
    TJexCheckbox *pdckDrugTestMet = Make<TJexCheckbox>("pdckDrugTestMet");

    TJexxMemo *pdmemoConviction = Make<TJexxMemo>("pdmemoConviction");
    TJexxEdit *pdeConvictionCity = Make<TJexxEdit>("pdeConvictionCity");
    TJexCombo *pdcbConvictionState = Make<TJexCombo>("pdcbConvictionState");
    TJexMaskEdit *pdmeConvictionDate = Make<TJexMaskEdit>("pdmeConvictionDate");
    TJexCheckbox *pdckNoConvictionMet = Make<TJexCheckbox>("pdckNoConvictionMet");
    TJexCombo *pdcbClearance = Make<TJexCombo>("pdcbClearance");
    TJexxDate *pdmeFBIDate = Make<TJexxDate>("pdmeFBIDate");
    TJexxMemo *pdmemoFBI = Make<TJexxMemo>("pdmemoFBI");
    TJexCheckbox *pdckPastBonding = Make<TJexCheckbox>("pdckPastBonding");
    TJexxDate *pdmeBondDate = Make<TJexxDate>("pdmeBondDate");
    TJexxMemo *pdmemoBond = Make<TJexxMemo>("pdmemoBond");

    TJexCombo *pdcbDisability = Make<TJexCombo>("pdcbDisability");
    TJexCombo *pdcbVeteranPre = Make<TJexCombo>("pdcbVeteranPre");

    void DesignGeneral(Page &page);
    void DesignScreening(Page &page);
    void DesignDisability(Page &group);
    void DesignVeteran(Page &group);
};
