#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "screens/bases/BaseForm.h"
#include "screens/shared/Qualifications.h"

// The skills that an order asks for.
class TfrmOrderSkillCode : public TBaseForm
{
public:
    TfrmOrderSkillCode();
    void Open(const QString &orderId);
    const QString &OrderID() const { return FOrderID; }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return Rows.Changed(); }
    void bSaveClick() override;
    void bDeleteClick() override; // all of them
    void bPrintClick() override;
    void bRefreshClick() override;

    TJexxEdit *pdeOrderID = Own<TJexxEdit>("pdeOrderID");
    QLabel *lblOrder = Own<QLabel>("lblOrder");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TQualifications Rows;

private:
    void SaveRows();
    QString FOrderID;
};
