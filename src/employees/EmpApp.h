/*
 * Declares the application screen on top of TEmpDetailForm, which does the loading, saving and
 * deleting. Controls made with Own in a member initialiser exist as soon as the object does;
 * DesignFields later lays them out and ties them to columns. The contract controls come into being
 * during that layout. The overrides are called by the base at fixed points: layout, new record and
 * before a save.
 */
#pragma once

#include "controls/JexCheckbox.h"
#include "controls/JexCombo.h"
#include "controls/JexMaskEdit.h"
#include "controls/JexxDate.h"
#include "controls/JexxMemo.h"
#include "employees/EmpDetail.h"
#include "platform/forms/PageControl.h"

#include <array>

// The application of an employee: source, screening, contracts, and what the person says about disability and service.
class TfrmEmpApp : public TEmpDetailForm
{
public:
    // Passes on the screen id, the table whose row is edited and the form name, in the order the
    // base expects.
    TfrmEmpApp() : TEmpDetailForm("EM13", "EmployeeApplication", "frmEmployeeApplication") {}
    void FormShow() override;

    // Must stay above the tabs: members are initialised in order of declaration, and each tab
    // takes this pointer as an argument.
    TPageControl *pcApplication = Own<TPageControl>("pcApplication");
    TTabSheet *tsGeneral = Own<TTabSheet>("tsGeneral", pcApplication, "General");
    TTabSheet *tsCriminal = Own<TTabSheet>("tsCriminal", pcApplication, "Criminal ");
    TTabSheet *tsContracts = Own<TTabSheet>("tsContracts", pcApplication, "Contracts");
    TTabSheet *tsCompliance = Own<TTabSheet>("tsCompliance", pcApplication, "Compliance");

    TJexxDate *pdmeApplicationDate = Own<TJexxDate>("pdmeApplicationDate");
    TJexCombo *pdcbRecruitingSource = Own<TJexCombo>("pdcbRecruitingSource");
    TJexxEdit *pdeRecruitingDetails = Own<TJexxEdit>("pdeRecruitingDetails");
    TJexCombo *pdcbLifting = Own<TJexCombo>("pdcbLifting");
    TJexCheckbox *pdckSmoking = Own<TJexCheckbox>("pdckSmoking");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2");
    TJexxEdit *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxMemo *pdmemoComment = Own<TJexxMemo>("pdmemoComment");
    TJexxEdit *pdeLicenseNumber = Own<TJexxEdit>("pdeLicenseNumber");
    TJexCombo *pdcbLicenseState = Own<TJexCombo>("pdcbLicenseState");
    TJexCheckbox *pdckDrugTest = Own<TJexCheckbox>("pdckDrugTest");
    TJexxDate *pdmeDrugTestDate = Own<TJexxDate>("pdmeDrugTestDate");
    TJexCombo *pdcbDrugTestResult = Own<TJexCombo>("pdcbDrugTestResult");
    TJexxMemo *pdmemoDrugTest = Own<TJexxMemo>("pdmemoDrugTest");
    TJexCheckbox *pdckDrugTestMet = Own<TJexCheckbox>("pdckDrugTestMet");

    TJexxMemo *pdmemoConviction = Own<TJexxMemo>("pdmemoConviction");
    TJexxEdit *pdeConvictionCity = Own<TJexxEdit>("pdeConvictionCity");
    TJexCombo *pdcbConvictionState = Own<TJexCombo>("pdcbConvictionState");
    TJexMaskEdit *pdmeConvictionDate = Own<TJexMaskEdit>("pdmeConvictionDate");
    TJexCheckbox *pdckNoConvictionMet = Own<TJexCheckbox>("pdckNoConvictionMet");
    TJexCombo *pdcbClearance = Own<TJexCombo>("pdcbClearance");
    TJexxDate *pdmeFBIDate = Own<TJexxDate>("pdmeFBIDate");
    TJexxMemo *pdmemoFBI = Own<TJexxMemo>("pdmemoFBI");
    TJexCheckbox *pdckPastBonding = Own<TJexCheckbox>("pdckPastBonding");
    TJexxDate *pdmeBondDate = Own<TJexxDate>("pdmeBondDate");
    TJexxMemo *pdmemoBond = Own<TJexxMemo>("pdmemoBond");

    // One row of the contracts tab. The pointers do not own; the controls are created with the
    // form as parent.
    struct Contract {
        TJexCheckbox *Check;
        TJexxDate *Date;
        TJexxMemo *Details;
    };
    // Has no initialiser: DesignContractsPage fills the pointers, so they must not be used before
    // the layout. The size drives the loop there.
    std::array<Contract, 5> Contracts;

    TJexCombo *pdcbDisability = Own<TJexCombo>("pdcbDisability");
    TJexxMemo *pdmemoDisability = Own<TJexxMemo>("pdmemoDisability");
    TJexxMemo *pdmemoAccommodation = Own<TJexxMemo>("pdmemoAccommodation");
    TJexCombo *pdcbVeteranPre = Own<TJexCombo>("pdcbVeteranPre");

protected:
    void DesignFields(Page &page) override;
    void PrepareNewRecord() override;
    // Called by bSaveClick before the check for required fields; false abandons the save.
    bool MayBeSaved() override;

private:
    void DesignGeneralPage(Page &page);
    void DesignCriminalPage(Page &page);
    void DesignContractsPage(Page &page);
    void DesignCompliancePage(Page &page);
    // Shows its own message on failure; name is the caption put into it.
    bool IsNotInTheFuture(TJexxDate *field, const QString &name);
};
