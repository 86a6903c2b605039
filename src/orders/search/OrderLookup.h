#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexPopupMenu.h"
#include "orders/master/OrderMenu.h"
#include "orders/orders.h"
#include "screens/bases/BaseViewGridForm.h"

// The list from which orders and assignments are opened. As a dialog it hands the chosen one back.
class TfrmOrderAssignmentLookUp : public TBaseViewGridForm
{
public:
    explicit TfrmOrderAssignmentLookUp(TOrderLookup use = TOrderLookup::Open);
    void Initialize(bool assignments, const QString &profitCenter = {});
    void ShowAssignments(bool assignments); // the other view
    const TChosenOrder &Chosen() const { return FChosen; }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { Search(); }
    void RecordSaved(const QString &screenId, const QString &id) override;

    QWidget *pnlFilter = Own<QWidget>("pnlFilter");
    TJexRadioButton *radAll = Own<TJexRadioButton>("radAll"), *radUser = Own<TJexRadioButton>("radUser"),
                    *radBranch = Own<TJexRadioButton>("radBranch");
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser"), *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexRadioButton *radOrders = Own<TJexRadioButton>("radOrders"),
                    *radAssignments = Own<TJexRadioButton>("radAssignments");
    QWidget *pnlOrders = Own<QWidget>("pnlOrders"), *pnlAssignments = Own<QWidget>("pnlAssignments");
    TJexCheckbox *ckCareer = Own<TJexCheckbox>("ckCareer"), *ckTemp = Own<TJexCheckbox>("ckTemp");
    TJexCheckbox *ckActive = Own<TJexCheckbox>("ckActive"), *ckUnfilled = Own<TJexCheckbox>("ckUnfilled"),
                 *ckInquiry = Own<TJexCheckbox>("ckInquiry");
    std::array<TJexCheckbox *, 5> Postings;
    TJexCheckbox *ckHardBooked = Own<TJexCheckbox>("ckHardBooked"), *ckSoftBooked = Own<TJexCheckbox>("ckSoftBooked"),
                 *ckExpiredEnd = Own<TJexCheckbox>("ckExpiredEnd");
    TJexPopupMenu *popOrder = Own<TJexPopupMenu>("popOrder"), *popAssignment = Own<TJexPopupMenu>("popAssignment");

private:
    void DesignFilter(class Page &page);
    void MakeMenus();
    void BeforeAssignmentMenu();
    void ShowFilter();
    void KeepFilter() const;
    void ShowView();
    void Search();
    QString OrderParameters();
    QString Owner() const; // whose orders, as the procedures take it
    QString Key() const;
    bool IsAssignmentView() const { return radAssignments->GetChecked(); }
    std::vector<std::pair<TJexCheckbox *, bool *>> Boxes() const;

    const TOrderLookup FUse;
    QString FProfitCenter; // of a batch of timecards
    TChosenOrder FChosen;
    TMenuItem *FOptions, *FNewTemp, *FNewCareer;
    TOrderMenu FOrderMenu{*popOrder, *viewGridSQL};
    bool FInSearch = false, FStarting = true;
};
