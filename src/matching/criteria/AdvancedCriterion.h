#pragma once

#include "controls/fields/JexButton.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/shared/ColumnChoice.h"
#include "screens/shared/CriterionField.h"

#include <deque>

// One advanced criterion of a match, in the working copy that the list of them holds open.
class TfrmQuillonAdvancedCriteria : public TBaseOKCancelForm
{
public:
    // The criterion on this column with this sequence; without both a new one.
    TfrmQuillonAdvancedCriteria(const QString &match, const QString &orderId, const QString &sequence = {},
                                const QString &columnKey = {});

    void Design() override;
    void FormShow() override;
    bool MayBeSaved() override;
    bool Save() override;

    TColumnChoice Column{*this};
    std::deque<TCriterionField> Parts;       // of a combined column
    std::array<TJexRadioButton *, 4> Groups; // the required criteria and three groups of alternatives

private:
    struct TColumn {
        QString Key, Category, Label, DataType, CodeTables;
        bool IsBetweenDriven, SecondIsBetweenDriven;
    };
    QList<TColumn> ReadColumns() const;
    void ShowColumn();
    void ShowGroups();
    void ShowCriterion();
    void MakeSchedule();
    bool IsSpecial() const;

    const QString FMatch, FOrderID, FSequence, FColumnKey;
    QList<TColumn> FColumns;
    const TColumn *FColumn = nullptr; // the chosen one
    QWidget *pnlSchedule = Own<QWidget>("pnlSchedule");
    TJexButton *pbCreateCustomSchedule = Own<TJexButton>("pbCreateCustomSchedule");
};
