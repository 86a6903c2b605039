#pragma once

#include "orders/search/OrderSearch.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/shared/ColumnChoice.h"
#include "screens/shared/CriterionField.h"

// One criterion of an order search, on a column of the catalogue.
class TfrmOrderSearchAdvancedCriteria : public TBaseOKCancelForm
{
public:
    TfrmOrderSearchAdvancedCriteria();
    // The search's criterion on this column with this sequence; without a column a new one.
    void CreateID(const QString &sequence, const QString &columnKey, const QString &searchKey);

    void Design() override;
    void FormShow() override;

    TColumnChoice Column{*this};
    TCriterionField Criterion{*this, 1};
    std::array<TJexRadioButton *, 4> Groups; // the required criteria and three groups of alternatives

protected:
    bool MayBeSaved() override { return Criterion.Valid(); }
    bool Save() override;

private:
    void ShowColumn();
    void ShowCriterion();
    void OfferGroups();

    QString FSequence, FColumnKey, FSearchKey;
    const std::vector<TOrderSearchColumn> FColumns = OrderSearchColumns();
    const TOrderSearchColumn *FColumn = nullptr; // the chosen one
};
