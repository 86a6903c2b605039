#include "employees/details/Attachments.h"

#include "controls/layout/JexHoverLabel.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/services/ScreenServices.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Paths.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/LentDocument.h"
#include "screens/shared/RecordNames.h"

#include <QFile>
#include <QFileDialog>
#include <array>

namespace
{
constexpr std::array AttachmentTypeStrings{"ECR", "IVC", "IVH"};

const char *Letters(TAttachmentType type)
{
    return AttachmentTypeStrings[type];
}

const ScreenEntered Entered({.Loader = TLoader::LoadAttachmentForm,
                             .ScreenID = "VW78",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const auto type = std::ranges::find(AttachmentTypeStrings, request.Context);
                                     if (type != AttachmentTypeStrings.end())
                                         LoadAttachmentForm(TAttachmentType(type - AttachmentTypeStrings.begin()),
                                                            request.Key);
                                 },
                             .Sample = {.Key = "00000001*CDL", .Context = "ECR"},
                             .Of = [](const TOpenRequest &request) -> TRecordOfBranch {
                                 return {request.Context == u"ECR" ? "EM" : "", request.Key.section('*', 0, 0)};
                             }});
} // namespace

void LoadAttachmentForm(TAttachmentType type, const QString &contextId, bool addFirst)
{
    OpenInQueue<TfrmAttachments>([&](auto &open) { return open.AttachedTo() == contextId; },
                                 [&](auto &made) { made.Open(type, contextId, addFirst); });
}

int CountAttachmentsOf(TAttachmentType type, const QString &contextId)
{
    return db1
        ->ExecuteCommand(
            Sql("SELECT COUNT(*) FROM ATTACHMENTS WHERE Type = ? AND Context_ID = ?", Letters(type), contextId))
        .toInt();
}

void DesignAttachments(TDetailForm &form, Page &page, TAttachmentType type)
{
    const auto open = [=, &form](bool addFirst) { LoadAttachmentForm(type, form.PrimaryID(), addFirst); };
    TJexHoverLabel *label =
        page.New<TJexHoverLabel>("lblAttachments", "Attachments on File").OnClick([=] { open(true); });
    TMenuItem *options = form.MenuRegular->OptionsMenu();
    options->AddSection().Add("Attachments", 0, [=] { open(false); });
    // Files may have come or gone on their own screen meanwhile.
    form.OnRefresh = [=, &form] {
        const bool isStored = !form.PrimaryID().isEmpty();
        options->SetVisible(isStored);
        options->SetEnabled(isStored && form.Locked());
        SetVisible(label, isStored);
        SetEnabled(label, options->Enabled());
        const int count = isStored ? CountAttachmentsOf(type, form.PrimaryID()) : 0;
        label->SetCaption(QString("%1 Attachment%2 On File").arg(count).arg(count == 1 ? "" : "s"));
    };
    form.OnDelete = [=, &form] {
        const int count = CountAttachmentsOf(type, form.PrimaryID());
        return count == 0 ? QString() : QString("- %1 attachment%2 \r").arg(count).arg(count == 1 ? "" : "s");
    };
}

// ---- The list

TfrmAttachments::TfrmAttachments()
{
    SetScreenID("VW78");
    SetCaption("Attachments");
    resize(Scaled(760, this), Scaled(420, this));
    mnuMain->Insert(2, "Refresh", 0, [this] { RefreshGrid(); });
    FAdd = mnuMain->Insert(3, "Add", 0, [this] { Add(); });
    FView = mnuMain->Insert(4, "View", 0, [this] { View(); });
    FDelete = mnuMain->Insert(5, "Delete", 0, [this] { Delete(); });
}

void TfrmAttachments::Design()
{
    Page page(Content());
    page.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().NotSaved().Jump([this] {
        LoadEmployeeMasterForm(pdeEmployeeID->GetEditText());
    });
    page.Beside(lblEmployeeName);
    page.Add(lblCredential);
    page.Add(viewGridSQL);
    viewGridSQL->SetJexSQLProcedure("GRID_vwAttachments");
    viewGridSQL->OnDblClick = [this] { View(); };
    auto *menu = new TJexPopupMenu(viewGridSQL);
    menu->Add("View", [this] { View(); });
    viewGridSQL->PopupMenu = menu;
    SetActiveControl(viewGridSQL);
}

void TfrmAttachments::Open(TAttachmentType type, const QString &contextId, bool addFirst)
{
    FType = type;
    FAttachedTo = contextId;
    FAddFirst = addFirst;
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", Letters(type), contextId));
    const bool ofCredential = type == atEmployeeCredentials;
    SetVisible(pdeEmployeeID, ofCredential);
    if (!ofCredential)
        return;
    const QString employee = contextId.section('*', 0, 0), credential = contextId.section('*', 1);
    pdeEmployeeID->setLEditText(employee);
    lblEmployeeName->setText(GetEmployeeFullName(employee));
    lblCredential->setText(credential + " - " + GetCodeDescription(credential, "IO_Credential"));
}

void TfrmAttachments::FormShow()
{
    TBaseOKCancelForm::FormShow();
    RefreshGrid();
    if (std::exchange(FAddFirst, false) && viewGridSQL->GetRowCount() == 0)
        Later(this, [this] { mnuMain->Click(FAdd); });
}

void TfrmAttachments::RefreshGrid()
{
    viewGridSQL->RefreshSQL();
    viewGridSQL->setFocus();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 attachment%2%3")
                            .arg(count)
                            .arg(count == 1 ? "" : "s", FType == atEmployeeCredentials ? " for this credential" : ""));
    FAdd->SetEnabled(HereIAm1->MaySave());
    FView->SetEnabled(count > 0);
    FDelete->SetEnabled(count > 0 && HereIAm1->MayDelete());
}

void TfrmAttachments::Add()
{
    OpenModalInQueue<TfrmAttachmentTitle>([this](auto &dialog) { dialog.Initialize(FType, FAttachedTo); });
    RefreshGrid();
}

void TfrmAttachments::Delete()
{
    if (viewGridSQL->GetRowCount() == 0 || !HereIAm1->MayDelete() || !MessageDelete())
        return;
    const WaitCursor wait;
    db1->ExecuteDeleteCommand(Sql("DELETE FROM ATTACHMENTS WHERE Attachment_ID = ?", CurrentID().toInt()));
    RefreshGrid();
}

// What somebody writes into it becomes a file of his own, which he can add.
void TfrmAttachments::View()
{
    if (viewGridSQL->GetRowCount() == 0)
        return;
    const QString id = CurrentID(),
                  name =
                      db1->ExecuteCommand(Sql("SELECT FileName FROM ATTACHMENTS WHERE Attachment_ID = ?", id.toInt()));
    const auto file = std::make_shared<TLentDocument>(name);
    if (db1->ExecuteAttachmentBlobToFile(id, name, QFileInfo(file->File).path()))
        file->Open();
}

// ---- A new one

TfrmAttachmentTitle::TfrmAttachmentTitle()
{
    SetTitle("New Attachment");
    SetScreenID("VW78");
    setMinimumSize(Scaled(409, this), Scaled(186, this));
    resize(Scaled(620, this), Scaled(220, this));
}

void TfrmAttachmentTitle::Initialize(TAttachmentType type, const QString &contextId)
{
    FType = type;
    FAttachedTo = contextId;
}

void TfrmAttachmentTitle::Design()
{
    Page page(Content());
    page.Add(pdeAttachmentTitle, "Title").Length(100);
    page.Add(pdeFileName, "File Name").Length(256).Required().Lookup([this] { ChooseFile(); });
    pdeFileName->SetBoxIsReadOnly(true);
}

void TfrmAttachmentTitle::ChooseFile()
{
    QFileDialog dialog(this, "New Attachment");
    PrepStandardOpenDlg(dialog, GetScreenID() + "_A");
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, GetScreenID() + "_A");
    SetFile(dialog.selectedFiles().first());
}

void TfrmAttachmentTitle::SetFile(const QString &path)
{
    FPath = path;
    pdeFileName->SetEditText(QFileInfo(path).fileName());
}

bool TfrmAttachmentTitle::MayBeSaved()
{
    return !FPath.isEmpty() ||
           Refuse("Please enter the file name of the attachment you would like to add.", pdeFileName);
}

bool TfrmAttachmentTitle::Save()
{
    QFile file(FPath);
    if (!file.open(QFile::ReadOnly))
        return Refuse(QString("%1 could not be read: %2").arg(FPath, file.errorString()), pdeFileName);
    TStoredProcedure insert("ATTACHMENT_INSERT");
    insert.ParamByName("Attachment_ID").SetAsInteger(-1);
    insert.ParamByName("Type").SetAsString(Letters(FType));
    insert.ParamByName("Context_ID").SetAsString(FAttachedTo);
    insert.ParamByName("Title").SetAsString(pdeAttachmentTitle->GetEditText());
    insert.ParamByName("FileName").SetAsString(pdeFileName->GetEditText());
    insert.ParamByName("Blob").LoadFromStream(file);
    insert.Execute();
    return true;
}
