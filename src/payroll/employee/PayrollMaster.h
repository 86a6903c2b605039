#pragma once

#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "payroll/employee/DirectDeposit.h"
#include "payroll/employee/TaxPages.h"
#include "screens/bases/ElementGrid.h"

class Page;

// "Employee Payroll Master": all that a payroll run needs to know about an employee. Its pages are rooms of their own:
//
// PayrollMaster.cpp      the person, the federal certificate, saving
// TaxPages.cpp           state and local taxes, deductions, accruals
// DirectDeposit.cpp      how the employee is paid
class TfrmEmpPayRollMaster : public TRecordForm
{
public:
    TfrmEmpPayRollMaster();
    // Before Open. In a list of employees whose tax locations are to be checked, closing goes on to the next one.
    void Prepare(const QString &initialTab, TJexGridSQL *checked = nullptr);

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override;
    void LockRow() override;
    void bSaveClick() override;

    TPageControl *pcPayroll = Own<TPageControl>("pcPayroll");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcPayroll, "Main");
    TTabSheet *tsMiscellaneous = Own<TTabSheet>("tsMiscellaneous", pcPayroll, "Miscellaneous");
    TTaxPages Taxes{*this, pcPayroll};
    TPaymentPages Payment{*this, pcPayroll};
    TTabSheet *tsMagMedia = Own<TTabSheet>("tsMagMedia", pcPayroll, "Mag Media");

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID");
    QLabel *lblEmployeeName = Own<QLabel>("lblEmployeeName");
    TJexMaskEdit *pdmeSSN = Own<TJexMaskEdit>("pdmeSSN");
    QLabel *lblMaskedSSN = Own<QLabel>("lblMaskedSSN"), *lblSSNExists = Own<QLabel>("lblSSNExists"),
           *lblUnder18 = Own<QLabel>("lblUnder18");
    TJexxDate *pdmeBirthdate = Own<TJexxDate>("pdmeBirthdate");
    TJexCheckbox *pdcbIsMedicareGovt = Own<TJexCheckbox>("pdcbIsMedicareGovt");
    TJexCombo *pdcbACAClassification = Own<TJexCombo>("pdcbACAClassification");
    TJexRadioButton *rb2019W4 = Own<TJexRadioButton>("rb2019W4"), *rb2020W4 = Own<TJexRadioButton>("rb2020W4");
    TJexGroupBox *gbFederal2019 = Own<TJexGroupBox>("gbFederal2019"),
                 *gbFederal2020 = Own<TJexGroupBox>("gbFederal2020");
    TJexCombo *pdcbFilingStatus2020 = Own<TJexCombo>("pdcbFilingStatus2020");
    TJexNumEdit *pdnumTaxMethod = Own<TJexNumEdit>("pdnumTaxMethod");

    TJexCheckbox *pdckShowAdvanced = Own<TJexCheckbox>("pdckShowAdvanced");
    TElementGrid *gridMagMedia = Own<TElementGrid>("gridMagMedia");

protected:
    TTableRecord Key() const override { return {{"Employee_ID", FID}}; }
    QString NewKey() override { return FID; }
    bool KeyIsTyped() const override { return true; } // who has no payroll master yet begins one
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool MayBeSaved() override;
    bool SaveRelated(bool isNew) override;
    void Saved(bool isNew) override;
    void LoseChanges() override;
    bool MayBeDeleted() override;
    bool DeleteRecord() override;

private:
    void DesignPerson(Page &page);
    void DesignFederalTax(Page &page);
    void DesignMiscellaneousPage();
    void DesignMagMediaPage();
    void MakeOptions();
    void ShowFederalTax(bool by2020);
    void ShowSSN();
    bool DuplicateSSN() const;
    void ShowUnder18();
    void LoadMagMedia();
    void Approve();
    void DeleteParts();

    TJexNumEdit *FWithholdingPercent = nullptr;
    QString FInitialTab;
    QPointer<TJexGridSQL> FChecked;
    bool FCalledFromVelmora = false;
};

// Opens an employee of a list whose tax locations are to be checked.
void CheckPayrollMaster(const QString &employee, TJexGridSQL &list);
