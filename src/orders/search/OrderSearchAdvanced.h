#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "orders/search/OrderSearch.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <array>

// One criterion of an order search, on a column of the catalogue.
class TfrmOrderSearchAdvancedCriteria : public TBaseOKCancelForm
{
public:
    TfrmOrderSearchAdvancedCriteria();
    // The search's criterion on this column with this sequence; without a column a new one.
    void CreateID(const QString &sequence, const QString &columnKey, const QString &searchKey);

    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbCategory = Own<TJexCombo>("pdcbCategory"), *pdcbColumn = Own<TJexCombo>("pdcbColumn"),
              *pdcbCondition = Own<TJexCombo>("pdcbCondition");
    // By the column's data type one of these holds the value; "between" has two.
    TJexxEdit *pdeText = Own<TJexxEdit>("pdeText");
    TJexCombo *pdcbCode = Own<TJexCombo>("pdcbCode");
    TJexNumEdit *pdneFrom = Own<TJexNumEdit>("pdneFrom"), *pdneTo = Own<TJexNumEdit>("pdneTo");
    TJexxDate *pddFrom = Own<TJexxDate>("pddFrom"), *pddTo = Own<TJexxDate>("pddTo");
    TJexRadioButton *radTrue = Own<TJexRadioButton>("radTrue"), *radFalse = Own<TJexRadioButton>("radFalse");
    TJexxEditKey *pdeKey = Own<TJexxEditKey>("pdeKey");
    QLabel *lblKey = Own<QLabel>("lblKey");
    std::array<TJexRadioButton *, 4> Groups; // the required criteria and three groups of alternatives

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    struct DataType;
    static const DataType &TypeOf(const QString &name);
    void ShowColumns();
    void ShowColumn();
    void ShowBetween();
    void ShowKey();
    void ShowCriterion();
    void OfferGroups();
    bool IsBetween() const { return pdcbCondition->GetCDCode() == u"BETWEEN"; }
    void SetValue(const QString &value);
    QString Value() const;

    QString FSequence, FColumnKey, FSearchKey;
    const std::vector<TOrderSearchColumn> FColumns = OrderSearchColumns();
    const TOrderSearchColumn *FColumn = nullptr; // the chosen one
    const DataType *FType = nullptr;
    std::array<QWidget *, 6> FPanels;
};
