#include "screens/bases/RecordMaster.h"

#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/services/Paths.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "platform/system/OpenUrl.h"
#include "screens/bases/PutFields.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/Dossier.h"

TRecordMaster::TRecordMaster(const Kind &kind)
    : FKind(kind), FTable(kind.Table ? kind.Table : QString(kind.Name) + "Master"), FKey(QString(kind.Name) + "_ID")
{
    HereIAm1->SetScreenID(kind.ScreenID);
    FFormName = "frm" + FTable;
    AddCommands(kind.Commands, *popCommands, [this](int tag) { FKind.Command(FID, tag); });
    popCommands->actions().first()->setVisible(false); // this screen
    popCommands->addSeparator();
    AddMailCommands(*popCommands, kind.Mail, [this] { return MailID(); });
    InitializeSmoothMenuFromPopup(*MenuRegular->OptionsMenu(), nullptr, *popCommands);
}

void TRecordMaster::Open(const QString &id)
{
    FID = id;
    LoadRecord();
}

void TRecordMaster::LoadRecord()
{
    FFormKey = FID;
    const QString where = Sql("? = ?", SqlName(FKey), FID);
    FWasNew = GetFields(JexPanelFieldNames(this, FTable, where, true), {}, this);
    if (FWasNew)
        PrepareNewRecord();
    ShowRelated();
    ReadServiceID();
    SetIDVariablesAndLockRow(FID, FID);
    SetButtons(!FWasNew);
}

void TRecordMaster::FormShow()
{
    TBaseForm::FormShow();
    ShowName();
}

void TRecordMaster::ShowName()
{
    if (!FWasNew && !FCaptionHeader.isEmpty())
        SetCaption(Title());
}

void TRecordMaster::SetButtons(bool updateMode)
{
    TBaseForm::SetButtons(updateMode);
    if (updateMode)
        MenuRegular->OptionsMenu()->SetEnabled(OffersCommands());
}

void TRecordMaster::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables())
        return;
    if (!ChangesMade()) {
        FSavingSuccess = true;
        return TBaseForm::bSaveClick();
    }
    if (MissingRequired(this) || !MayBeSaved())
        return;
    const bool isNew = FID.isEmpty();
    {
        Transaction transaction(*db1);
        if (isNew) {
            transaction.OnRollback([this] { FID.clear(); }); // the next try takes a new one
            FID = db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", SqlName(FTable))).trimmed();
            if (FID.isEmpty())
                throw Exception("The database gave no key for the new record. Nothing has been saved; please try "
                                "again.");
        }
        if (!PutFields(isNew, {{FKey, FID}}, *this) || !SaveRelated(isNew))
            return;
        transaction.Commit();
    }
    ClearChanges(this);
    Saved(isNew);
    if (!isNew && KnownToService())
        OpenScreen(FKind.Post, {.Key = FID, .Context = "Updated"});
    if (Modal()) {
        FSavingSuccess = true;
        return SetModalResult(mrOk);
    }
    if (isNew) {
        // It stays open: there is more to tell about a new record.
        LoadRecord();
        FCloseWindow = false;
        FDisplaySuccessfulSaveMessage = true;
        SetDisplayMessageID(AddedMessage());
    }
    ShowName();
    FSavingSuccess = true;
    TBaseForm::bSaveClick();
}

QString TRecordMaster::AddedMessage() const
{
    return QString("The %1 has been successfully added.\nPlease use this opportunity to enter as much related "
                   "information as possible.\n\nInformational message 5135")
        .arg(QString(FKind.Name).toLower());
}

void TRecordMaster::BecomeNew()
{
    UnlockRow();
    FID.clear();
    FFormKey.clear();
    FWasNew = true;
    FServiceID = 0;
    SetIDVariablesAndLockRow({}, {});
    SetButtons(false);
}

void TRecordMaster::bDeleteClick()
{
    if (FID.isEmpty() || !HereIAm1->MayDelete())
        return;
    QString related;
    for (const QString &kind : QString(FKind.Related).split(", "))
        related += "Any related " + kind + " items.\n";
    if (ShowMessageBox({.Text = "You are about to remove this record.  Removing this record will also remove the "
                                "following:\n" +
                                related + "\nContinue with delete?",
                        .Type = TMsgType::Confirmation,
                        .Buttons = mbYes | mbNo,
                        .Default = mbNo}) != mrYes)
        return;
    {
        const WaitCursor wait;
        Transaction transaction(*db1);
        db1->ExecuteDeleteCommand(Sql("EXECUTE ? ?", SqlName(QString("DELETE_") + FKind.Name), FID));
        transaction.Commit();
    }
    Deleted();
    ShowMessageBox({.Text = "Delete successful"});
    FSavingSuccess = true; // there is nothing left to save
    Close();
}

void TRecordMaster::bPrintClick()
{
    PrintDossier(FFormName, FID);
}

void TRecordMaster::bRefreshClick()
{
    if (!ChangesMade() || RefreshPrompt())
        LoadRecord();
}

void TRecordMaster::ReadServiceID()
{
    FServiceID = db1->ExecuteCommand(Sql("SELECT ? FROM ? WHERE ? = ?", SqlName(FKind.ServiceID), SqlName(FTable),
                                         SqlName(FKey), FID))
                     .toInt();
    SetEnabled(pbZozuDudid, KnownToService());
}

void TRecordMaster::AddServiceButton(Page &page, const char *path)
{
    page.Add(pbZozuDudid, "Send To ZozuDudid").OnClick([this, path] {
        OpenUrl(g_sZozuDudidURL + path + QString::number(FServiceID) + '/');
    });
}

void TRecordMaster::NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel)
{
    const TIniFile labels(CustomLabelINIFileName());
    const QString name = QString(FKind.Name) + "_UD_" + key;
    const QString text = labels.ReadString("CustomLabel", name, "user-defined");
    if (!text.isEmpty())
        field->SetLabel(text);
    if (freeLabel)
        SetVisible(freeLabel, labels.ValueExists("CustomLabel", name) && text.isEmpty());
}
