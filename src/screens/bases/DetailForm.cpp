#include "screens/bases/DetailForm.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/DetailFields.h"
#include "screens/bases/PutFields.h"
#include "screens/lookups/List.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Dossier.h"

struct TDetailForm::Owner {
    const char *Key, *Name;
    bool (*Open)(const QString &id);
    const char *ReadName;
};

const TDetailForm::Owner TDetailForm::Owners[] = {
    {"Customer_ID", "Customer", [](const QString &id) { return DoCustomerPopup(id, 0); },
     "SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?"},
    {"Division_ID", "Division", [](const QString &id) { return DoDivisionPopup(id, 0); },
     "SELECT C.Customer_Name + ', ' + D.Division_Name FROM DivisionMaster D JOIN CustomerMaster C "
     "ON C.Customer_ID = D.Customer_ID WHERE D.Division_ID = ?"},
    {"Order_ID", "Order", [](const QString &id) { return DoOrderPopup(id, 0); },
     "SELECT C.Customer_Name FROM OrderMaster O JOIN CustomerMaster C ON C.Customer_ID = O.Customer_ID "
     "WHERE O.Order_ID = ?"}};

static void OpenDetail(const TDetailKind &kind, const TOpenRequest &request)
{
    const bool oneForOwner = !*kind.Key && !*kind.CodeKey; // its key is the owner's
    const QString owner = oneForOwner ? request.Key : request.Context, id = oneForOwner ? QString() : request.Key;
    const QLatin1String ownerKey(kind.Owner);
    const char *const context = ownerKey == u"Division_ID" ? "DV" : ownerKey == u"Order_ID" ? "OM" : nullptr;
    if (context && !owner.isEmpty() && !CheckBranchSecurity(context, owner))
        return;
    if (auto *shown = g_wq.FindForm<TDetailForm>([&](auto &open) { return open.Shows(kind, owner, id); }))
        return g_wq.ShowForm(shown);
    if (g_wq.NewWindow() < 0)
        return;
    auto *form = MakeForm<TDetailForm>(kind);
    form->Open(owner, id);
    form->Show();
}

void EnterDetails(std::span<const TDetailKind> details)
{
    for (const TDetailKind &kind : details) {
        const char *const sample = QLatin1String(kind.Owner) == u"Order_ID" ? "00000091" : "00000001";
        RegisterScreen({.Loader = kind.Loader,
                        .ScreenID = kind.ScreenID,
                        .Open = [&kind](const TOpenRequest &request) { OpenDetail(kind, request); },
                        .Sample = {.Key = sample, .Context = sample}});
    }
}

TDetailForm::TDetailForm(const TDetailKind &kind)
    : FKind(kind), FOwner(*std::ranges::find(Owners, QLatin1String(kind.Owner),
                                             [](const Owner &owner) { return QLatin1String(owner.Key); }))
{
    HereIAm1->SetScreenID(kind.ScreenID);
    resize(Scaled(*kind.Key || *kind.CodeKey ? 640 : 960, this), Scaled(*kind.Key || *kind.CodeKey ? 440 : 640, this));
    FFormName = kind.Dossier;
}

QString TDetailForm::DivisionID() const
{
    return QLatin1String(FOwner.Key) == u"Order_ID"
               ? db1->ExecuteCommand(Sql("SELECT Division_ID FROM OrderMaster WHERE Order_ID = ?", FOwnerID)).trimmed()
               : FOwnerID;
}

void TDetailForm::Design()
{
    Page all(Content(), FKind.Table);
    Page &page = all.Group(QString(" %1 ").arg(FOwner.Name));
    page.Add(pdeOwner, QString("%1 ID").arg(FOwner.Name), FKind.Owner).Length(8).ReadOnly().Required().Jump([this] {
        FOwner.Open(FOwnerID);
    });
    if (FKind.Summary)
        page.Add(lblOwner);
    else
        page.Beside(lblOwner);
    pdeOwner->A_IncludeWhenSave = *FKind.Key; // else it is part of the key
    Page &details = all.Group(" Details ");
    FKind.Design(*this, details);
    if (*FKind.CodeKey)
        Find<TJexxEditKey>("pdeCode")->OnExit = [this] { ComeToExisting(); };
}

// What the owner has already is edited, not entered again.
void TDetailForm::ComeToExisting()
{
    auto *code = Find<TJexxEditKey>("pdeCode");
    if (!FWasNew || code->GetEditText().isEmpty() || !code->IsValidKey())
        return;
    FID = code->GetEditText();
    if (db1->DoesTableRowExist(FKind.Table, Where()))
        LoadRecord();
    else
        FID.clear();
}

Field<TJexxEditKey> TDetailForm::AddContactKey(Page &page, const char *label, const char *column)
{
    auto *contact = Own<TJexxEditKey>("pdeContact");
    auto *name = Own<QLabel>("lblContact");
    auto field = page.Add(contact, label, column);
    field.Length(8)
        .Lookup(
            [this, contact, name] {
                TContactChoice chosen;
                if (!LookUpContact({}, DivisionID(), chosen))
                    return;
                contact->SetEditText(chosen.Key);
                name->setText(chosen.Name);
            },
            "ContactMaster")
        .Jump([contact] { OpenScreen(TLoader::LoadContactMasterForm, {.Key = contact->GetEditText()}); });
    page.Beside(name);
    contact->SetDisplayLabel(name);
    return field;
}

void TDetailForm::AddContact(Page &page)
{
    AddContactKey(page, "Contact ID", "ContactKey").Null();
    page.Add(Own<TJexxEdit>("pdeContactComment"), "Contact Comment", "ContactComment").Length(75).Null();
    auto *report = Own<TJexButton>("btnNewCallReport");
    page.Add(report, "New Call Report").OnClick([this] {
        const QString contact = Find<TJexxEditKey>("pdeContact")->GetEditText();
        if (contact.isEmpty())
            ShowMessageBox({.Text = "No contact is entered.  Please use the lookup and choose a valid contact.",
                            .Type = TMsgType::Error});
        else
            OpenScreen(TLoader::LoadContactCallReportForm, {.Key = {}, .Context = contact});
    });
    SetEnabled(report, FindScreen(TLoader::LoadContactCallReportForm));
    DesignComment(*this, page);
}

bool TDetailForm::Shows(const TDetailKind &kind, const QString &ownerId, const QString &id) const
{
    return &kind == &FKind && FID == id && (FOwnerID == ownerId || !id.isEmpty());
}

// ---- Loading

QString TDetailForm::Where() const
{
    if (*FKind.Key)
        return Sql("? = ?", SqlName(FKind.Key), FID);
    const QString owner = Sql("? = ?", SqlName(FKind.Owner), FOwnerID);
    return *FKind.CodeKey ? owner + Sql(" AND ? = ?", SqlName(FKind.CodeKey), FID) : owner;
}

void TDetailForm::Open(const QString &ownerId, const QString &id)
{
    FOwnerID = ownerId;
    FID = id;
    LoadRecord();
}

void TDetailForm::LoadRecord()
{
    FWasNew = GetFields(JexPanelFieldNames(this, FKind.Table, Where(), true), {}, this);
    if (FWasNew) {
        pdeOwner->setLEditText(*FKind.Key ? QString() : FOwnerID);
        pdeOwner->SetEditText(FOwnerID);
        if (auto *date = Find<TJexxDate>("pdeDate"))
            date->SetDate(QDate::currentDate());
        Fire(OnNew);
    }
    FOwnerID = pdeOwner->GetEditText();
    if (auto *code = Find<TJexxEditKey>("pdeCode"))
        code->SetIsReadOnly(*FKind.CodeKey && !FWasNew);
    FOwnerName = db1->ExecuteCommand(Sql(FOwner.ReadName, FOwnerID));
    if (FKind.Summary)
        FKind.Summary(FOwnerID, *lblOwner);
    else
        lblOwner->setText(FOwnerName);
    FFormKey = *FKind.Key ? FID : FOwnerID + (FID.isEmpty() ? QString() : '*' + FID);
    SetIDVariablesAndLockRow(FWasNew ? QString() : FFormKey, FOwnerID);
    SetButtons(!FWasNew);
}

void TDetailForm::FormShow()
{
    TBaseForm::FormShow();
    if (!FCaptionHeader.isEmpty())
        SetCaption(FCaptionHeader + " - " + FOwnerName);
}

// ---- Saving

void TDetailForm::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables() || MissingRequired(this))
        return;
    if (!ChangesMade()) {
        FSavingSuccess = true;
        return TBaseForm::bSaveClick();
    }
    TTableRecord key;
    if (*FKind.Key) {
        if (FWasNew)
            FID = db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", SqlName(FKind.Table))).trimmed();
        key = {{FKind.Key, FID}};
    } else {
        key = {{FKind.Owner, FOwnerID}};
    }
    auto *code = *FKind.CodeKey ? Find<TJexxEditKey>("pdeCode") : nullptr;
    if (code) {
        FID = code->GetEditText();
        key.push_back({FKind.CodeKey, FID});
        code->A_IncludeWhenSave = false;
        if (FWasNew && db1->DoesTableRowExist(FKind.Table, Where())) {
            code->A_IncludeWhenSave = true;
            FID.clear();
            ShowMessageBox({.Text = "This requirement is there already.", .Type = TMsgType::Error});
            return SetControlFocus(code);
        }
    }
    FSavingSuccess = PutFields(FWasNew, key, *this);
    if (code)
        code->A_IncludeWhenSave = true;
    if (!FSavingSuccess) {
        if (FWasNew)
            FID.clear();
        return;
    }
    ClearChanges(this);
    LoadRecord();
    FSavingSuccess = true;
    TBaseForm::bSaveClick();
}

void TDetailForm::bDeleteClick()
{
    if (FWasNew || !HereIAm1->MayDelete() || !MessageDelete())
        return;
    const QString statement = Sql("DELETE FROM ? WHERE ", SqlName(FKind.Table)) + Where();
    if (!*FKind.InUse) {
        db1->ExecuteCommand(statement);
    } else {
        const QuietErrors quiet(*db1);
        try {
            db1->ExecuteCommand(statement);
        } catch (const ESQLError &) {
            ShowMessageBox({.Text = FKind.InUse, .Type = TMsgType::Error});
            return;
        }
    }
    ClearChanges(this);
    Close();
}

void TDetailForm::bPrintClick()
{
    PrintDossier(FFormName, FFormKey);
}

void TDetailForm::bRefreshClick()
{
    if (!ChangesMade() || RefreshPrompt())
        LoadRecord();
}
