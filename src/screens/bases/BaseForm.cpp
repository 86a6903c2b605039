#include "screens/bases/BaseForm.h"

#include "controls/Hooks.h"
#include "controls/captions/CustomFields.h"
#include "foundation/database/Database.h"
#include "foundation/services/Logs.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/ScreenSequence.h"

#include <QLabel>

namespace
{
// What the menu opens, by loader. What isn't built is a disabled item.
constexpr TLoader historyView = TLoader::LoadHistoryView, plannerForm = TLoader::LoadCompletePlannerForm,
                  quickHistory = TLoader::LoadHistoryAddQuick;
} // namespace

TBaseForm::TBaseForm(QWidget *parent) : TBaseScrollForm(parent)
{
    PlaceMenu(MenuRegular);
    MenuRegular->Add("Close", 1, [this] { bExitClick(); })->SetHint("Close (Esc)");
    MenuRegular->Add("Save", 2, [this] { bSaveClick(); })->SetShortcut(Qt::Key_F9);
    MenuRegular->Add("Options", 3);
    MenuRegular->Add("Refresh", 4, [this] { bRefreshClick(); })->SetShortcut(Qt::Key_F5);
    MenuRegular->Add("Delete...", 5)->AddSection("Confirm").Add("Delete", 0, [this] { bDeleteClick(); });
    TMenuSection &history = MenuRegular->Add("History", 6)->AddSection();
    history.Add("View", 0, [this] { bViewHistoryClick(); })->SetShortcut(Qt::Key_F6);
    history.Add("Add", 0, [this] { bAddHistoryClick(); })->SetShortcut(Qt::Key_F7);
    history.Add("Quick Add", 0, [this] { bAddQuickHistoryClick(); })->SetShortcut(Qt::SHIFT | Qt::Key_F7);
    MenuRegular->Add("Calendar", 7, [this] { bCalendarClick(); })->SetShortcut(Qt::Key_F8);
    MenuRegular->Add("Print", 8, [this] { bPrintClick(); });
    MenuRegular->Add("Audit Trail", 9, [this] { bAuditTrailClick(); });
    MenuRegular->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
}

void TBaseForm::Enable(const char *caption, bool enabled)
{
    if (TMenuItem *item = Item(caption))
        item->SetEnabled(enabled);
}

void TBaseForm::FormCreate()
{
    TBaseScrollForm::FormCreate();
    OfferAdministration();
    SetButtons(false);
}

void TBaseForm::FormShow()
{
    TBaseScrollForm::FormShow();
    if (TMenuItem *options = MenuRegular->OptionsMenu())
        options->SetVisible(options->HasSections());
}

// The rights on the screen are known once it has been shown.
void TBaseForm::RunFormShow()
{
    TBaseScrollForm::RunFormShow();
    ApplyRights();
}

void TBaseForm::ApplyRights()
{
    Enable("Save", FbLocked && HereIAm1->MaySave());
    Enable("Delete", FbLocked && HereIAm1->MayDelete() && !FPrimaryID.isEmpty());
}

void TBaseForm::SetButtons(bool formMode)
{
    FFormMode = formMode;
    const bool hasHistory = !HistoryContext().isEmpty();
    if (TMenuItem *calendar = Item("Calendar"))
        calendar->SetVisible(hasHistory);
    if (TMenuItem *history = Item("History")) {
        history->SetVisible(hasHistory);
        history->SetEnabled(formMode && hasHistory);
        const auto enable = [&](const char *caption, TLoader loader) {
            if (TMenuItem *item = history->SubMenuItemByCaption(caption))
                item->SetEnabled(MayOpen(loader));
        };
        enable("View", historyView);
        enable("Add", plannerForm);
        enable("Quick Add", quickHistory);
    }
    Enable("Calendar", formMode && hasHistory && MayOpen(plannerForm));
    Enable("Audit Trail", formMode && MayOpen(TLoader::LoadAuditTrailForm));
    Enable("Print", formMode && MayOpen(TLoader::PrintDossier));
    if (TMenuItem *print = Item("Print"); print && !User.IsPrintDossier)
        print->SetHint("Requires the permission \"Print Dossiers\"");
    Enable("Options", formMode);
    ApplyRights();
}

void TBaseForm::LockRow()
{
    TBaseScrollForm::LockRow();
    ApplyRights();
}

void TBaseForm::bViewHistoryClick()
{
    OpenScreen(historyView, {.Key = FContextID, .Context = HistoryContext(), .More = {FOfCareerOrder ? "CAREER" : ""}});
}

void TBaseForm::bAddHistoryClick()
{
    OpenScreen(plannerForm, {.Key = FContextID,
                             .Context = HistoryContext(),
                             .More = {FOfCareerOrder ? "CREATECAREERHISTORY" : "HISTORY"},
                             .Modal = true});
}

void TBaseForm::bAddQuickHistoryClick()
{
    OpenScreen(quickHistory, {.Key = FContextID, .Context = HistoryContext()});
}

void TBaseForm::bCalendarClick()
{
    OpenScreen(plannerForm, {.Key = FContextID,
                             .Context = HistoryContext(),
                             .More = {FOfCareerOrder ? "CAREERAGENDANOFALLOFF" : "TASK"},
                             .Modal = true});
}

void TBaseForm::bAuditTrailClick()
{
    // A record that shares the history of another one has an audit trail of its own.
    OpenScreen(TLoader::LoadAuditTrailForm, {.Key = HistoryContext() == FScreenContext ? FContextID : FPrimaryID,
                                             .Context = FScreenContext,
                                             .More = {FCreationDate, FModifyDate, FCreationUser}});
}

void TBaseForm::bPrintClick()
{
    OpenScreen(TLoader::PrintDossier, {.Key = FFormKey, .Context = FFormName});
}

void TBaseForm::bRefreshClick()
{
    if (!FPrimaryID.isEmpty())
        LockRow();
    LoadCustomFields(*db1, *this, FPrimaryID);
}

void TBaseForm::FormDestroy()
{
    CustomMode.Active = false;
    LogCmd("Destroying: " + GetScreenID() + ", " + Caption());
    TBaseScrollForm::FormDestroy();
}

void TBaseForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const auto click = [&](const char *caption) {
        key = 0;
        MenuRegular->Click(Item(caption));
    };
    const auto clickHistory = [&](const char *caption) {
        key = 0;
        TMenuItem *history = Item("History");
        TMenuItem *item = history && history->Enabled() ? history->SubMenuItemByCaption(caption) : nullptr;
        if (item && item->Enabled())
            item->OnClick();
    };
    switch (int(shift) | key) {
    case Qt::Key_F5:
        return click("Refresh");
    case Qt::Key_F6:
        return clickHistory("View");
    case Qt::Key_F7:
        return clickHistory("Add");
    case int(Qt::SHIFT) | Qt::Key_F7:
        return clickHistory("Quick Add");
    case Qt::Key_F8:
        return click("Calendar");
    case Qt::Key_F9:
        return click("Save");
    case Qt::Key_Escape:
    case int(Qt::CTRL) | Qt::Key_F4:
        return click("Close");
    case int(Qt::SHIFT) | Qt::Key_F12:
        key = 0;
        return SaveAndStayOpen();
    default:
        TBaseScrollForm::FormKeyDown(key, shift);
    }
}
