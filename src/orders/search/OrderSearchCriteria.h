#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "screens/bases/BaseViewGridForm.h"

#include <QProgressBar>

class Page;

// What an order search asks for. Saving runs it; the screen ends with OK when there is a new result.
class TfrmOrderSearchCriteria : public TBaseViewGridForm
{
public:
    TfrmOrderSearchCriteria();
    void CreateID(const QString &searchKey) { FSearchKey = searchKey; }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void EnableDisable() override;
    void mnuSelectClick() override { EditCriterion(); }
    void mnuRefreshClick() override;

    QWidget *pnlCriteria = Own<QWidget>("pnlCriteria"), *pnlExecute = Own<QWidget>("pnlExecute");
    TJexxDate *pddStart = Own<TJexxDate>("pddStart"), *pddEnd = Own<TJexxDate>("pddEnd");
    TJexCheckbox *pdckUnfilled = Own<TJexCheckbox>("pdckUnfilled"), *pdckActive = Own<TJexCheckbox>("pdckActive"),
                 *pdckInquiry = Own<TJexCheckbox>("pdckInquiry"), *pdckClosed = Own<TJexCheckbox>("pdckClosed");
    TJexRadioButton *radAllTypes = Own<TJexRadioButton>("radAllTypes"), *radTemp = Own<TJexRadioButton>("radTemp"),
                    *radCareer = Own<TJexRadioButton>("radCareer");
    TJexRadioButton *radAllBranches = Own<TJexRadioButton>("radAllBranches"),
                    *radSpecific = Own<TJexRadioButton>("radSpecific");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexxEditKey *pdeCustomerID = Own<TJexxEditKey>("pdeCustomerID");
    QLabel *lblCustomer = Own<QLabel>("lblCustomer");
    QProgressBar *Gauge = Own<QProgressBar>("Gauge");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    TJexButton *bCancel = Own<TJexButton>("bCancel");

private:
    void DesignCriteria(Page &page);
    void ShowQuickCriteria();
    void ShowAdvancedCriteria();
    void AddCriterion();
    void EditCriterion();
    void DeleteCriterion();
    void DeleteAllCriteria();
    void Save();
    bool Complete();
    void SaveQuickCriteria();
    bool CheckGroups();
    bool ExecuteCriteria();
    QString CurrentColumn() const;
    std::array<std::pair<TJexCheckbox *, QString>, 4> Statuses() const;

    QString FSearchKey;
    TMenuItem *FEdit, *FDelete, *FDeleteAll;
    bool FExecuting = false, FCancelled = false;
};
