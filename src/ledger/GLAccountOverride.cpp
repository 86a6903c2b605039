#include "ledger/GLAccountOverride.h"

#include "controls/Hooks.h"
#include "controls/fields/JexGLAccountCombo.h"
#include "controls/layout/Page.h"
#include "ledger/ledger.h"

#include <QCoreApplication>
#include <QKeyEvent>

TfrmGLAccountOverride::TfrmGLAccountOverride(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetCaption("Override Default General Ledger Account");
    SetScreenID("GL10");
    mnuMain->Insert(2, "Use Default", 0, [this] { UseDefault(); });
}

void TfrmGLAccountOverride::Design()
{
    Page page(Content());
    page.Add(lblDefault, "Default Account:");
    page.Beside(lblDefaultAccount).OnClick([this] { UseDefault(); });
    page.Add(cbAccount, "Current Account").Width(360).Lookup([this] { LookUp(); });
    cbAccount->A_JexLookupType = ioCodeDescription;
    cbAccount->A_OnKeyDown = [this](QKeyEvent &key) {
        if (IsEnter(key.key()))
            LookUp();
    };
    SetActiveControl(cbAccount->GetEdt());
}

void TfrmGLAccountOverride::Initialize(TJexGLAccountCombo &field)
{
    FField = &field;
    lblDefaultAccount->SetCaption(field.DefaultText());
    cbAccount->SetItems(field.GetItems());
    field.IsDefault() ? UseDefault() : cbAccount->SetItemIndex(field.GetItemIndex());
}

void TfrmGLAccountOverride::UseDefault()
{
    cbAccount->SelectCode(FField->GetDefaultCode());
}

void TfrmGLAccountOverride::LookUp()
{
    const auto found = SearchGLAccount();
    if (!found)
        return;
    cbAccount->SelectItem(*found);
    if (cbAccount->GetItemIndex() < 0)
        UseDefault();
}

bool TfrmGLAccountOverride::Save()
{
    FField->SetItemIndex(cbAccount->GetItemIndex());
    return true;
}

static void OfferAccountOverride()
{
    ControlHooks::OverrideGLAccount = [](TJexGLAccountCombo &field) {
        const auto dialog = MakeDialog<TfrmGLAccountOverride>();
        dialog->Initialize(field);
        dialog->ShowModal();
    };
}
Q_COREAPP_STARTUP_FUNCTION(OfferAccountOverride)
