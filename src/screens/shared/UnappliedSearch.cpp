#include "screens/shared/UnappliedSearch.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "screens/bases/FormSettings.h"

// For as long as the program runs.
static TFormSettings LastPlace;
static bool KeepOpen = true;

void TUnappliedSearch::Design()
{
    setMinimumSize(Scaled(680, this), Scaled(400, this));
    resize(Scaled(820, this), Scaled(560, this));
    SetPosition(TPosition::ScreenCenter);
    Page page(Content());
    DesignSearch(page);
    page.Add(lblOwners, lblOwners->text());
    page.Add(gridOwners);
    page.Add(lblDocuments);
    page.Add(viewGridSQL);
    page.Add(lblSelected);
    page.Add(chkKeepListOpen, "&Keep List Open").CaptionRight().NotSaved().OnClick([this] {
        KeepOpen = chkKeepListOpen->GetChecked();
    });
    gridOwners->OnClick = [this] { ShowDocuments(); };
    gridOwners->OnDblClick = [this] {
        if (viewGridSQL->GetRowCount() == 1)
            mnuSelectClick();
        else
            viewGridSQL->setFocus();
    };
    viewGridSQL->OnClick = [this] { EnableDisable(); };
}

void TUnappliedSearch::FormShow()
{
    TBaseViewGridForm::FormShow();
    chkKeepListOpen->SetStateWithNoEvent(KeepOpen || db1->ConfigSysYesNo(Setting::KeepListOpenBox));
    GetFormSettings(*this, LastPlace);
    Search();
}

void TUnappliedSearch::FormClose(TCloseAction &action)
{
    SaveFormSettings(*this, LastPlace);
    action = TCloseAction::Hide;
}

void TUnappliedSearch::mnuSelectClick()
{
    const QString document = Chosen();
    if (document.isEmpty())
        return;
    if (!chkKeepListOpen->GetChecked())
        Close();
    OnChosen(document);
}

void TUnappliedSearch::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    lblSelected->setText("Selected Document: " + (Chosen().isEmpty() ? QString("None") : Chosen()));
}
