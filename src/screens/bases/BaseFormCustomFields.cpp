// The fields that administrators add to a record screen.
#include "screens/bases/BaseForm.h"

#include "controls/captions/CustomFieldEditor.h"
#include "controls/captions/CustomFields.h"
#include "controls/captions/CustomLabels.h"
#include "controls/captions/LabelPassword.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"
#include "platform/forms/PageControl.h"

// They get a page of their own in the screen's first page control.
TPageControl *TBaseForm::CustomFieldPages() const
{
    const auto pages = All<TPageControl>();
    return pages.empty() ? nullptr : pages.front();
}

void TBaseForm::SetIDVariablesAndLockRow(const QString &primaryId, const QString &contextId)
{
    TBaseScrollForm::SetIDVariablesAndLockRow(primaryId, contextId);
    if (!FCustomFieldsCreated && CustomFieldPages()) {
        FCustomFieldsCreated = true;
        MakeCustomFields(*db1, *this, CustomFieldPages(), GetScreenID());
    }
    LoadCustomFields(*db1, *this, FPrimaryID);
}

// A right click on the screen id. Fields are added and edited while captions may be customised.
void TBaseForm::OfferAdministration()
{
    auto *menu = Own<TJexPopupMenu>("adminmenu");
    QAction *add = menu->Add("Add Custom Field", [this] {
        if (!CustomFieldPages())
            Refuse("This screen cannot have custom fields");
        else if (NewCustomField(GetScreenID()))
            RebuildCustomFields();
    });
    QAction *edit = menu->Add("Edit Custom Fields", [this] { EditCustomFields(); });
    menu->Add("Enter Label Group Override Password", [this] { ResetChangedLabelsWithPassword(this); });
    menu->OnPopup = [this, add, edit] {
        const bool mayEdit = CustomLabelEditMode && User.IsAdministrator;
        const TPageControl *pages = CustomFieldPages();
        add->setVisible(mayEdit);
        edit->setVisible(mayEdit && pages && pages->PageByCaption("Custom Fields"));
    };
    lblScreenID->setContextMenuPolicy(Qt::CustomContextMenu);
    On(lblScreenID, &QWidget::customContextMenuRequested,
       [this, menu](const QPoint &place) { menu->Popup(lblScreenID->mapToGlobal(place)); });
}

void TBaseForm::RebuildCustomFields()
{
    lblScreenID->setFocus();
    const Transaction typed(*db1); // what isn't saved yet comes back from the database, which forgets it again
    const QString record = FPrimaryID.isEmpty() ? QStringLiteral("NEW") : FPrimaryID;
    const QStringList changed = SaveCustomFields(*db1, *this, record);
    NukeCustomFields(*this);
    if (MakeCustomFields(*db1, *this, CustomFieldPages(), GetScreenID())) {
        LoadCustomFields(*db1, *this, record, changed);
        EditCustomFields();
    }
}

// From now on a click on one of them opens its editor, and dragging moves it.
void TBaseForm::EditCustomFields()
{
    TPageControl *pages = CustomFieldPages();
    TTabSheet *page = pages ? pages->PageByCaption("Custom Fields") : nullptr;
    if (!page)
        return;
    pages->SetActivePage(page);
    SetRefreshProc([this] { RebuildCustomFields(); });
    CustomMode.Active = true;
}
