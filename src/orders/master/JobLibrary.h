#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "screens/bases/BaseOKCancelForm.h"

class Page;

// Earlier orders, from which a new one is made: a copy but for the few values that are asked for here.
class TfrmAsapOrder : public TBaseOKCancelForm
{
public:
    TfrmAsapOrder();
    std::function<void()> WhenClosed;                                     // what the user has begun with the new order
    void Initialize(const QString &divisionId, const QString &contactId); // whose the new order is; empty: as before

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;

    TJexRadioButton *radUser = Own<TJexRadioButton>("radUser"), *radBranch = Own<TJexRadioButton>("radBranch"),
                    *radAll = Own<TJexRadioButton>("radAll");
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser"), *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexRadioButton *radTemp = Own<TJexRadioButton>("radTemp"), *radCareer = Own<TJexRadioButton>("radCareer"),
                    *radBoth = Own<TJexRadioButton>("radBoth");
    TJexCheckbox *ckLibraryOnly = Own<TJexCheckbox>("ckLibraryOnly");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

    TJexNumEdit *pdneQuantity = Own<TJexNumEdit>("pdneQuantity"), *pdneHours = Own<TJexNumEdit>("pdneHours"),
                *pdnePay = Own<TJexNumEdit>("pdnePay"), *pdneBill = Own<TJexNumEdit>("pdneBill");
    TJexDateTime *pdmeStart = Own<TJexDateTime>("pdmeStart");
    TJexxDate *pddEndEstimate = Own<TJexxDate>("pddEndEstimate"), *pddAnticipated = Own<TJexxDate>("pddAnticipated");
    TJexxEdit *pdeSchedule = Own<TJexxEdit>("pdeSchedule");
    TJexxEditKey *pdeBillingCode = Own<TJexxEditKey>("pdeBillingCode");
    QLabel *lblBillingCode = Own<QLabel>("lblBillingCode");
    TJexCombo *pdcbReason = Own<TJexCombo>("pdcbReason");
    TJexxMemo *pdmJobDescription = Own<TJexxMemo>("pdmJobDescription");

private:
    void DesignFilter(Page &page);
    void DesignValues(Page &page);
    void ShowOrders();
    void ShowOrder();
    void ShowBillingCode();
    void LookUpBilling();
    void CreateOrder(bool withMatch); // also its match, with the criteria of the earlier one
    void CreateBlankOrder();
    void OpenOrder();
    QString Key() const;
    bool IsCareer() const;

    QString FDivisionID, FContactID;
    QString FBranchID; // of the chosen order
    TMenuItem *FCreate, *FCreateAndMatch;
};
