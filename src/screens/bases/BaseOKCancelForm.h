#pragma once

#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"

// The base of dialogs and editors: Close, Save and Help at the left.
class TBaseOKCancelForm : public TBaseScrollForm
{
public:
    explicit TBaseOKCancelForm(QWidget *parent = nullptr);

    virtual void mnuMainMenuItemClick(TMenuItem &item);
    // Closes the screen unless a typed key does not exist. Descendants save first, set FSavingSuccess and call this:
    //     if (!InitializeSaveVariables()) return;
    //     FSavingSuccess = PutFields(...);
    //     if (FSavingSuccess) TBaseOKCancelForm::bSaveClick();
    void bSaveClick() override;

    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");

protected:
    bool FCheckForChanges = false; // ask before changes are lost
};
