#include "screens/bases/BaseOKCancelForm.h"

#include "controls/Hooks.h"
#include "controls/fields/JexPanel.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"

#include <QScopedValueRollback>

TBaseOKCancelForm::TBaseOKCancelForm(QWidget *parent) : TBaseScrollForm(parent)
{
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); })->SetHint("Close (Esc)");
    mnuMain->Add("Save", 2, [this] { bSaveClick(); })->SetShortcut(Qt::Key_F9);
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
    mnuMain->OnItemClick = [this](TMenuItem &item) { mnuMainMenuItemClick(item); };
}

void TBaseOKCancelForm::mnuMainMenuItemClick(TMenuItem &) {}

// What somebody else edits can be read here, and neither saved nor deleted.
static bool InUse(const TBaseScrollForm &screen)
{
    return !screen.PrimaryID().isEmpty() && !screen.Locked();
}

void TBaseOKCancelForm::bSaveClick()
{
    if (InUse(*this)) {
        Refuse("Someone else is editing this record. Your changes were not saved.");
        return;
    }
    if (FSaving) // a check or what follows may serve the keys that are pressed meanwhile
        return;
    const QScopedValueRollback saving(FSaving, true);
    if (!FStored) {
        const WaitCursor wait;
        if (!InitializeSaveVariables() || MissingRequired(this) || !MayBeSaved())
            return;
        while (!Store())
            if (!RolledBack())
                return;
        QScopedValueRollback stored(FStored, true);
        if (!Finish())
            return;
        stored.commit();
    }
    CloseWithoutAsking();
}

bool TBaseOKCancelForm::Store()
{
    bool stored = false;
    Guarded([&] {
        stored = db1->Active() ? StoreAsShown([this](Transaction &) { return !InUse(*this) && Save(); }, SavesAgain())
                               : Save();
    });
    return stored;
}

// All is stored, whatever becomes of the rest.
bool TBaseOKCancelForm::Finish()
{
    Guarded([this] { Saved(); });
    return true;
}

void TBaseOKCancelForm::CloseWithoutAsking(int result)
{
    FStored = true;
    if (Modal())
        SetModalResult(result);
    else
        Close();
}

void TBaseOKCancelForm::RunFormShow()
{
    TBaseScrollForm::RunFormShow();
    FUntouched = FieldTexts(this);
    for (TJexGridSQL *list : All<TJexGridSQL>())
        list->SetUnedited();
    for (const auto &item : mnuMain->Items())
        if (InUse(*this) && QStringList{"save", "delete"}.contains(item->PlainCaption()))
            item->SetEnabled(false);
}

// What the dialog began with is no change of the user's.
bool TBaseOKCancelForm::ChangesMade()
{
    return TBaseScrollForm::ChangesMade() && (FWasNew || FieldTexts(this) != FUntouched);
}

// A text of several lines that somebody has typed is work, wherever the dialog stores it.
bool TBaseOKCancelForm::StoredFieldChanged()
{
    if (!CommitEdit())
        return true; // what was typed last
    return FieldTexts(this) != FUntouched && std::ranges::any_of(All<TJexPanel>(), [](const TJexPanel *field) {
               const auto *memo = dynamic_cast<const TJexxMemo *>(field);
               return (!field->GetJexTable().isEmpty() || (memo && memo->IsTyped())) && field->A_IncludeWhenSave &&
                      field->GetDataValueChanged();
           });
}

bool TBaseOKCancelForm::AnythingToLose()
{
    const TMenuItem *save = mnuMain->SaveMenu();
    const auto lists = All<TJexGridSQL>();
    return !FStored && !InUse(*this) &&
           ((FCheckForChanges ? ChangesMade() : StoredFieldChanged()) ||
            (save && save->Visible() && std::ranges::any_of(lists, &TJexGridSQL::Edited)));
}

int TBaseOKCancelForm::AskToSave()
{
    return Message5185(Caption());
}

void TBaseOKCancelForm::FormClose(TCloseAction &action)
{
    if (Showing() && AnythingToLose()) {
        const int answer = AskToSave();
        if (answer == mrYes)
            bSaveClick();
        if (answer == mrCancel || (answer == mrYes && AnythingToLose())) {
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
