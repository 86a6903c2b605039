#pragma once

#include "controls/fields/JexCheckbox.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/shared/ColumnChoice.h"

// What one of the three changeable columns of a match shows.
class TfrmQuillonChangeColumn : public TBaseOKCancelForm
{
public:
    TfrmQuillonChangeColumn(const QString &match, const QString &orderId, int number);

    void Design() override;
    void FormShow() override;
    bool Save() override;

    TColumnChoice Column{*this};
    TJexCheckbox *pdckClear = Own<TJexCheckbox>("pdckClear");

private:
    struct TColumn {
        QString Key, Category, Label;
    };
    const QString FMatch, FOrderID;
    const int FNumber;
    QList<TColumn> FColumns;
};
