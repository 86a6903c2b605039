#include "screens/shared/Qualifications.h"

#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/ScreenRegister.h"

bool EnterQualifications(std::span<const TQualificationKind> kinds)
{
    for (const TQualificationKind &kind : kinds)
        RegisterScreen({.Loader = kind.Loader,
                        .ScreenID = kind.ScreenID,
                        .Open =
                            [&kind](const TOpenRequest &request) {
                                OpenInQueue<TQualificationsForm>(
                                    [&](auto &open) { return &open.Kind() == &kind && open.IsOpenFor(request.Key); },
                                    [&](auto &screen) { return screen.Open(request.Key); }, kind);
                            },
                        .Sample = {.Key = RecordOwner(kind.Owner).Sample},
                        .Of = KeyOf(RecordOwner(kind.Owner).Context)});
    return true;
}

TQualificationsForm::TQualificationsForm(const TQualificationKind &kind)
    : TRecordForm(kind.ScreenID, kind.Table), FKind(kind), FOwner(RecordOwner(kind.Owner))
{
    setObjectName(kind.Name);
    FFormName = kind.Dossier;
    resize(Scaled(900, this), Scaled(520, this));
}

void TQualificationsForm::Design()
{
    Page page(Content());
    DesignOwner(page, FOwner);
    page.Add(viewGridSQL);
    viewGridSQL->SetJexSQLProcedure(FKind.Procedure);
    viewGridSQL->OnDblClick = [this] { Edit(); };
    viewGridSQL->OnSQLDone = [this] { KeepStored(); };
    SetActiveControl(viewGridSQL);
    for (TMenuItem *options : OptionsMenus())
        AddCommands(*options);
}

void TQualificationsForm::AddCommands(TMenuItem &options)
{
    TMenuSection &section = options.AddSection();
    const auto add = [&](const char *caption, std::function<void()> command) {
        return section.Add(QString(caption).arg(FKind.Row), 0, std::move(command));
    };
    const auto addNew = [&](const char *caption, void (TQualificationsForm::*command)(), const QKeyCombination &key) {
        FNew.push_back(add(caption, [this, command] { (this->*command)(); }));
        FNew.back()->SetShortcut(key);
    };
    addNew("Add New %1", &TQualificationsForm::AddOne, Qt::Key_F4);
    addNew("Add Many %1s", &TQualificationsForm::AddMany, Qt::SHIFT | Qt::Key_F4);
    const bool ofEmployee = FOwner.Context == QLatin1String("EM");
    if (ofEmployee && FKind.Codes == ltSkillCode)
        FNew.push_back(section.Add("Add Multi Skills", 0, [this] {
            PickSkills(*viewGridSQL);
            ShowCount();
        }));
    for (TMenuItem *item :
         {add("Delete Current %1", [this] { DeleteCurrent(); }), add("Delete All %1s", [this] { bDeleteClick(); }),
          add(ofEmployee ? "Edit Current %1" : "Edit %1", [this] { Edit(); })})
        FOnRows.push_back(item);
}

void TQualificationsForm::FormShow()
{
    TRecordForm::FormShow();
    if (!Wizard() && !FCaptionHeader.isEmpty())
        SetCaption(FCaptionHeader + " - " + FOwner.NameOf(FID));
    ShowCount();
}

void TQualificationsForm::ShowCount()
{
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 %2%3 %4")
                            .arg(count)
                            .arg(FKind.RowName, count == 1 ? "" : "s",
                                 viewGridSQL->Edited() ? "in this list, which isn't saved yet" : "on file"));
    const bool may = HereIAm1->MaySave(); // the list is changed here, and stored as a whole
    for (TMenuItem *item : FNew)
        item->SetEnabled(may);
    for (TMenuItem *item : FOnRows)
        item->SetEnabled(may && count > 0);
}

// ---- The record

bool TQualificationsForm::ReadFields()
{
    ShowOwner(*this, FOwner, FID);
    viewGridSQL->SetJexSQLParameters(Sql("?", FID));
    viewGridSQL->RefreshSQL();
    ShowCount();
    return true;
}

bool TQualificationsForm::StoreFields(bool)
{
    FKind.Save(FID, *viewGridSQL, FCodes + Codes()); // one of the new ones may have come meanwhile
    return true;
}

void TQualificationsForm::Saved(bool)
{
    KeepStored();
}

void TQualificationsForm::KeepStored()
{
    FStored = viewGridSQL->GridAsString();
    FCodes = Codes();
}

QStringList TQualificationsForm::Codes() const
{
    QStringList codes;
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        codes << viewGridSQL->CellText(FKind.Codes == ltDOTCode ? "DOT Code" : "Skill ID", row);
    return codes;
}

void TQualificationsForm::bRefreshClick()
{
    if (!ChangesMade() ||
        MessageMSG3(QString("Refreshing will discard the changes that have been made\nto this %1's %2s.\n\nContinue?")
                        .arg(QString(FOwner.Name).toLower(), FKind.RowName)))
        LoadRecord();
}

void TQualificationsForm::bDeleteClick()
{
    if (viewGridSQL->GetRowCount() == 0 || !HereIAm1->MayDelete() || !Locked() || !MessageDelete())
        return;
    const WaitCursor wait;
    DeleteRecord();
    ReadFields();
}

// ---- Rows

void TQualificationsForm::Edit()
{
    if (viewGridSQL->GetRowCount() == 0 || !HereIAm1->MaySave())
        return;
    if (FKind.Codes == ltDOTCode)
        EditDOT(*viewGridSQL);
    else
        EditSkill(*viewGridSQL, OfOrder());
}

void TQualificationsForm::AddOne()
{
    if (g_wq.NewWindow() < 0)
        return;
    viewGridSQL->AddBlankRow(); // the dialog takes it away again when it stays empty
    Edit();
    ShowCount();
}

void TQualificationsForm::AddMany()
{
    AddManyCodes(*viewGridSQL, FKind.Codes, OfOrder());
    ShowCount();
}

void TQualificationsForm::DeleteCurrent()
{
    viewGridSQL->DeleteRow(viewGridSQL->GetRow());
    ShowCount();
}
