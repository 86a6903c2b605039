#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/shared/DeductionTiers.h"

class Page;

// "Employee Deductions": how one deduction is taken from one employee's checks. Its terms are those of the deduction
// itself as long as the employee keeps to them, or the employee's own: an amount or a percent, or one for each range of
// earnings.
class TfrmEmployeeDeduction : public TBaseOKCancelForm
{
public:
    TfrmEmployeeDeduction(const QString &employee, const QString &taxGroup, const QString &deduction);
    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbDeductionCode = Own<TJexCombo>("pdcbDeductionCode"), *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup");
    TJexxDate *pddtDateBegin = Own<TJexxDate>("pddtDateBegin"), *pddtDateEnd = Own<TJexxDate>("pddtDateEnd");
    TJexNumEdit *pdnumSequence = Own<TJexNumEdit>("pdnumSequence");
    TJexxEdit *pdedVendor = Own<TJexxEdit>("pdedVendor"), *pdedVendorReference = Own<TJexxEdit>("pdedVendorReference");
    QLabel *lblVendorName = Own<QLabel>("lblVendorName");

    TPageControl *pcTerms = Own<TPageControl>("pcTerms");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcTerms, "Main"),
              *tsTiers = Own<TTabSheet>("tsTiers", pcTerms, "Tiers");
    QLabel *lblMethod = Own<QLabel>("lblMethod");
    TJexNumEdit *pdnumSingleAmount = Own<TJexNumEdit>("pdnumSingleAmount"),
                *pdnumSinglePercent = Own<TJexNumEdit>("pdnumSinglePercent"),
                *pdnumLeaveMinimum = Own<TJexNumEdit>("pdnumLeaveMinimum"),
                *pdnumEmployerCost = Own<TJexNumEdit>("pdnumEmployerCost");
    TJexCombo *pdcbFrequency = Own<TJexCombo>("pdcbFrequency");
    TJexxEdit *pdedComment = Own<TJexxEdit>("pdedComment50");
    TJexCheckbox *pdcbIsActive = Own<TJexCheckbox>("pdcbIsActive"),
                 *pdcbIsProrated = Own<TJexCheckbox>("pdcbIsProrated");

    TDeductionTiers Tiers{*this};

    TJexCheckbox *pdcbIsMasterCopied = Own<TJexCheckbox>("pdcbIsMasterCopied"),
                 *pdcbAddToCurrentPeriod = Own<TJexCheckbox>("pdcbAddToCurrentPeriod");

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override;

private:
    void DesignMainPage(Page &page);
    QString Where() const; // the employee's row
    void LoadDeduction();
    void TakeMasterTerms();
    void ShowMethod();
    void AllowOwnTerms();
    void SynchronizeClicked();
    void LookUpVendor();
    void VendorLeft();
    bool ShowVendor(); // false when there is none of this id
    QString WrongReference() const;
    void ShowCurrentPeriod();

    const QString FEmployeeID, FPRTaxGroupKey, FDeductionKey;
    QString FEmployeeStatus, FStep01, FClassification;
    QString FWrongReference; // what was withheld so far takes the one that is entered
    QChar FMethod;           // A amount, P percent
    bool FHasTiers = false, FAddsToPeriod = false;
    std::vector<TJexPanel *> FTerms; // what the deduction itself says, unless the employee has terms of his own
};

// Without a deduction a further one is added. True when something was saved.
bool EditEmployeeDeduction(const QString &employee, const QString &taxGroup, const QString &deduction);
