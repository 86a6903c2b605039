#include "customers/ClientForm.h"

#include "controls/JexPanel.h"
#include "controls/RequiredFields.h"
#include "controls/ScreenFields.h"
#include "controls/WindowLib.h"
#include "foundation/Database.h"
#include "foundation/FileRoutines.h"
#include "foundation/SqlText.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "screens/Dossier.h"
#include "screens/PutFields.h"

TClientForm::TClientForm(const Kind &kind) : FKind(kind)
{
    HereIAm1->SetScreenID(kind.ScreenID);
    FFormName = kind.Dossier;
}

void TClientForm::FormCreate()
{
    TBaseForm::FormCreate();
    AddCommands(FKind.Commands, *popCommands, [this](int tag) { FKind.Command(FID, tag); });
    if (!popCommands->actions().isEmpty())
        popCommands->actions().first()->setVisible(false); // this screen
    InitializeSmoothMenuFromPopup(*MenuRegular->OptionsMenu(), nullptr, *popCommands);
}

void TClientForm::Open(const QString &id)
{
    FID = id;
    LoadRecord();
}

void TClientForm::LoadRecord()
{
    FFormKey = FID;
    const QString where = Sql("? = ?", SqlName(FKind.Key), FID);
    FWasNew = GetFields(JexPanelFieldNames(this, FKind.Table, where, true), {}, this);
    if (FWasNew)
        PrepareNewRecord();
    ShowRelated();
    SetIDVariablesAndLockRow(FID, FID);
    SetButtons(!FWasNew);
}

void TClientForm::FormShow()
{
    TBaseForm::FormShow();
    ShowName();
}

void TClientForm::ShowName()
{
    if (!FWasNew && !FCaptionHeader.isEmpty())
        SetCaption(FCaptionHeader + " - " + RecordName());
}

void TClientForm::SetButtons(bool updateMode)
{
    TBaseForm::SetButtons(updateMode);
    if (updateMode)
        MenuRegular->OptionsMenu()->SetEnabled(OffersCommands());
}

void TClientForm::bSaveClick()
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
    if (isNew)
        FID = db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", SqlName(FKind.Table))).trimmed();
    if (FID.isEmpty())
        throw Exception("The database gave no key for the new record. Nothing has been saved; please try again.");
    if (!PutFields(isNew, {{FKind.Key, FID}}, *this)) {
        if (isNew)
            FID.clear();
        return;
    }
    ClearChanges(this);
    if (isNew) {
        // It stays open: there is more to tell about a new record.
        LoadRecord();
        FCloseWindow = false;
        FDisplaySuccessfulSaveMessage = true;
        SetDisplayMessageID(QString("The %1 has been successfully added.\nPlease use this opportunity to enter as much "
                                    "related information as possible.\n\nInformational message 5135")
                                .arg(FKind.Name));
    }
    ShowName();
    FSavingSuccess = true;
    TBaseForm::bSaveClick();
}

void TClientForm::bDeleteClick()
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
        db1->ExecuteDeleteCommand(Sql("EXECUTE ? ?", SqlName(FKind.DeleteProcedure), FID));
        transaction.Commit();
    }
    ShowMessageBox({.Text = "Delete successful"});
    ClearChanges(this);
    FWasNew = false;
    Close();
}

void TClientForm::bPrintClick()
{
    PrintDossier(FFormName, FID);
}

void TClientForm::bRefreshClick()
{
    if (!ChangesMade() || RefreshPrompt())
        LoadRecord();
}

void TClientForm::NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel)
{
    const TIniFile labels(CustomLabelINIFileName());
    const QString name = QString(FKind.Labels) + key;
    const QString text = labels.ReadString("CustomLabel", name);
    if (!text.isEmpty())
        field->SetLabel(text);
    if (freeLabel)
        SetVisible(freeLabel, labels.ValueExists("CustomLabel", name) && text.isEmpty());
}
