#include "screens/bases/BaseOKCancelForm.h"

#include "controls/Hooks.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"

TBaseOKCancelForm::TBaseOKCancelForm(QWidget *parent) : TBaseScrollForm(parent)
{
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); });
    mnuMain->Add("Save", 2, [this] { bSaveClick(); });
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
    mnuMain->OnItemClick = [this](TMenuItem &item) { mnuMainMenuItemClick(item); };
}

void TBaseOKCancelForm::mnuMainMenuItemClick(TMenuItem &) {}

void TBaseOKCancelForm::bSaveClick()
{
    if (!FSavingSuccess && !InitializeSaveVariables())
        return;
    FSavingSuccess = true;
    if (Modal())
        SetModalResult(mrOk);
    else
        Close();
}

void TBaseOKCancelForm::FormClose(TCloseAction &action)
{
    if (Showing() && FCheckForChanges && !FSavingSuccess && ChangesMade()) {
        const int answer = Message5185(Caption());
        if (answer == mrYes)
            bSaveClick();
        if (answer == mrCancel || (answer == mrYes && !FSavingSuccess)) {
            action = TCloseAction::None;
            return;
        }
    }
    TBaseScrollForm::FormClose(action);
}

void TBaseOKCancelForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F9 && mnuMain->SaveMenu()) {
        key = 0;
        mnuMain->Click(mnuMain->SaveMenu());
    } else {
        TBaseScrollForm::FormKeyDown(key, shift);
    }
}
