#include "screens/bases/DetailForm.h"

#include "controls/layout/RequiredFields.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"

// Where the owner has one such record, its key is the owner's.
static bool HasOne(const TDetailKind &kind)
{
    return !*kind.Key && !*kind.CodeKey;
}

// The lists of others lead here too: a record with a key of its own knows whose it is.
static QString WhoseIs(const TDetailKind &kind, const QString &id, const TOpenRequest &request)
{
    if (HasOne(kind))
        return request.Key;
    if (!*kind.Key || id.isEmpty())
        return request.Context;
    return db1->ExecuteCommand(
        Sql("SELECT ? FROM ? WHERE ? = ?", SqlName(kind.Owner), SqlName(kind.Table), SqlName(kind.Key), id));
}

void TDetailForm::Load(const TDetailKind &kind, const TOpenRequest &request)
{
    QString id = HasOne(kind) ? QString() : request.Key;
    if (TWizard::Opening && *kind.Key) // the first one, if there is any
        id = db1->ExecuteCommand(Sql("SELECT MIN(?) FROM ? WHERE ? = ?", SqlName(kind.Key), SqlName(kind.Table),
                                     SqlName(kind.Owner), request.Context));
    if (id.isEmpty() && !HasOne(kind) && kind.Needs && !HasPermission(kind.Needs))
        return;
    const QString owner = WhoseIs(kind, id, request);
    const auto prepare = [&](TDetailForm &form) {
        form.FOwnerID = owner;
        return form.Open(id);
    };
    if (request.Modal)
        OpenModalInQueue<TDetailForm>(prepare, kind);
    else
        OpenInQueue<TDetailForm>(
            [&](TDetailForm &open) {
                return !open.Wizard() && !TWizard::Opening && &open.FKind == &kind && open.FOwnerID == owner &&
                       open.ID() == id && !(owner.isEmpty() && id.isEmpty()); // a new one is gone on with
            },
            prepare, kind);
}

bool EnterDetails(std::span<const TDetailKind> details)
{
    for (const TDetailKind &kind : details) {
        const char *const sample = RecordOwner(kind.Owner).Sample;
        RegisterScreen({.Loader = kind.Loader,
                        .ScreenID = kind.ScreenID,
                        .Open = [&kind](const TOpenRequest &request) { TDetailForm::Load(kind, request); },
                        .Sample = {.Key = HasOne(kind) ? sample : "", .Context = sample},
                        .Of = [&kind](const TOpenRequest &request) -> TRecordOfBranch {
                            return {RecordOwner(kind.Owner).Context, WhoseIs(kind, request.Key, request)};
                        }});
    }
    return true;
}

static TRecordOwner OwnerOf(const TDetailKind &kind)
{
    TRecordOwner owner = RecordOwner(kind.Owner);
    if (kind.Summary)
        owner.Describe = kind.Summary;
    if (HasOne(kind) && owner.Context == QLatin1String("DV")) // a customer's divisions each have one
        owner.NameOf = [](const QString &id) {
            return db1->GetSpecNRowSetsToList(Sql("EXEC ep_get_division 'CUSTDIVNAME', ?", id)).join(" - ");
        };
    return owner;
}

TDetailForm::TDetailForm(const TDetailKind &kind)
    : TRecordForm(kind.ScreenID, kind.Table), FKind(kind), FOwner(OwnerOf(kind))
{
    setObjectName(kind.Name);
    const bool isSmall = *kind.Key || *kind.CodeKey;
    resize(Scaled(isSmall ? 640 : 960, this), Scaled(isSmall ? 440 : 640, this));
    FFormName = *kind.Dossier ? kind.Dossier : kind.Name;
}

// ---- What is on it

void TDetailForm::Design()
{
    Page page(Content(), FTable);
    DesignOwner(page, FOwner);
    FKind.Design(*this, page);
    if (auto *code = CodeField())
        Field(code).NotSaved().OnExit([this] { CodeExit(); });
}

TJexxEditKey *TDetailForm::CodeField() const
{
    return *FKind.CodeKey ? Find<TJexxEditKey>("pdeCode") : nullptr;
}

QString TDetailForm::Code() const
{
    const TJexxEditKey *code = CodeField();
    return code ? code->GetEditText() : QString();
}

// What the owner has already is edited, not entered again.
void TDetailForm::CodeExit()
{
    if (!IsNew() || Code().isEmpty() || Code() == FID || !CodeField()->IsValidKey())
        return;
    FID = Code();
    if (db1->DoesTableRowExist(FTable, WhereKey(Key())))
        LoadRecord();
    else
        Fire(OnCodeChosen);
}

TJexxEditKey &TDetailForm::OwnerField() const
{
    return *Find<TJexxEditKey>("pde" + QString(FOwner.Name) + "ID");
}

void TDetailForm::MayMove()
{
    FMoves = true;
    TJexxEditKey &key = OwnerField();
    const QString name = FOwner.Name;
    Field(&key)
        .Table(FTable)
        .Lookup(
            [this, &key] {
                QString chosen;
                if (FOwner.LookUp(key, chosen))
                    OwnerExit();
            },
            name + "Master")
        .OnExit([this] { OwnerExit(); });
    key.SetJexTColumn(FKind.Owner);
    key.A_IncludeWhenSave = true;
    key.SetIsReadOnly(false);
}

void TDetailForm::OwnerExit()
{
    const QString typed = OwnerField().GetEditText(), before = OwnerField().GetLEditText();
    if (typed == FOwnerID)
        return;
    FOwnerID = typed;
    ShowOwner(*this, FOwner, FOwnerID);
    OwnerField().setLEditText(before); // it is a change
    OwnerField().SetEditText(typed);
}

QString TDetailForm::DivisionID() const
{
    return QLatin1String(FKind.Owner) == u"Order_ID"
               ? db1->ExecuteCommand(Sql("SELECT Division_ID FROM OrderMaster WHERE Order_ID = ?", FOwnerID))
               : FOwnerID;
}

// ---- Its life

TTableRecord TDetailForm::Key() const
{
    if (FMoves)
        return {{FKind.Key, FID}};
    TTableRecord key{{FKind.Owner, FOwnerID}};
    if (*FKind.Key || *FKind.CodeKey)
        key.push_back({*FKind.Key ? FKind.Key : FKind.CodeKey, FID});
    return key;
}

QString TDetailForm::LockID() const
{
    return *FKind.Key ? FID : *FKind.CodeKey ? FOwnerID + '*' + FID : FOwnerID;
}

QString TDetailForm::NewKey()
{
    return *FKind.Key ? TRecordForm::NewKey() : Code();
}

void TDetailForm::FieldsLoaded()
{
    SetScreenContext(FOwner.Context); // its history and calendar are the owner's
    ShowOwner(*this, FOwner, FOwnerID);
    if (auto *code = CodeField()) {
        code->SetIsReadOnly(!IsNew());
        if (IsNew())
            code->SetEditText(FID);
    }
}

bool TDetailForm::MayBeSaved()
{
    if (FKind.Needs && !HasPermission(FKind.Needs))
        return false;
    if (IsNew() && *FKind.CodeKey) {
        if (Code().isEmpty()) { // the check of required fields passes over keys
            SetRequiredComponentFocus(*CodeField());
            return false;
        }
        FID = Code();
        if (db1->DoesTableRowExist(FTable, WhereKey(Key())))
            return Refuse("This entry already exists.", CodeField());
    }
    return !OnCheck || OnCheck();
}

bool TDetailForm::DeleteRecord()
{
    if (!*FKind.InUse)
        return TRecordForm::DeleteRecord();
    const QuietErrors quiet(*db1);
    try {
        return TRecordForm::DeleteRecord();
    } catch (const ESQLError &) {
        return Refuse(FKind.InUse);
    }
}

// An employee's details and requirements are deleted with fewer words.
bool TDetailForm::OfClient() const
{
    return !*FKind.CodeKey && QLatin1String(FKind.Owner) != u"Employee_ID";
}

bool TDetailForm::MayBeDeleted()
{
    if (FKind.Needs && !HasPermission(FKind.Needs))
        return false;
    return OfClient() && !*FKind.InUse ? MessageDeleteAlone() : MessageDelete(OnDelete ? OnDelete() : QString());
}

QString TDetailForm::DeletedMessage() const
{
    return OfClient() ? "Delete successful" : QString();
}

void TDetailForm::FormShow()
{
    TRecordForm::FormShow();
    if (!Wizard() && !FCaptionHeader.isEmpty())
        SetCaption(FCaptionHeader + " - " + FOwner.NameOf(FOwnerID));
}

void TDetailForm::FormActivate()
{
    TRecordForm::FormActivate();
    Fire(OnRefresh);
}

void TDetailForm::SetButtons(bool updateMode)
{
    TRecordForm::SetButtons(updateMode);
    Fire(OnRefresh);
}
