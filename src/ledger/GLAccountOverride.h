#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/layout/JexHoverLabel.h"
#include "screens/bases/BaseOKCancelForm.h"

class TJexGLAccountCombo;

// "Override Default General Ledger Account": another account for a posting, or its default again.
class TfrmGLAccountOverride : public TBaseOKCancelForm
{
public:
    explicit TfrmGLAccountOverride(QWidget *parent = nullptr);
    void Initialize(TJexGLAccountCombo &field);

    void Design() override;

    QLabel *lblDefault = Own<QLabel>("lblDefault");
    TJexHoverLabel *lblDefaultAccount = Own<TJexHoverLabel>("lblDefaultAccount");
    TJexCombo *cbAccount = Own<TJexCombo>("cbAccount");

protected:
    bool Save() override;

private:
    void UseDefault();
    void LookUp();
    TJexGLAccountCombo *FField = nullptr;
};
