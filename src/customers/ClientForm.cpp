#include "customers/ClientForm.h"

#include "controls/JexPanel.h"
#include "controls/Page.h"
#include "controls/RequiredFields.h"
#include "controls/ScreenFields.h"
#include "controls/WindowLib.h"
#include "foundation/Database.h"
#include "foundation/FileRoutines.h"
#include "foundation/Lookups.h"
#include "foundation/Onboarding.h"
#include "foundation/SqlText.h"
#include "foundation/User.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "platform/system/OpenUrl.h"
#include "screens/Dossier.h"
#include "screens/PutFields.h"
#include "screens/ScreenRegister.h"

TClientForm::TClientForm(const Kind &kind)
    : FKind(kind), FTable(QString(kind.Name) + "Master"), FKey(QString(kind.Name) + "_ID")
{
    HereIAm1->SetScreenID(kind.ScreenID);
    FFormName = "frm" + FTable;
    AddCommands(kind.Commands, *popCommands, [this](int tag) { FKind.Command(FID, tag); });
    popCommands->actions().first()->setVisible(false); // this screen
    popCommands->addSeparator();
    AddMailCommands(*popCommands, kind.Mail, [this] { return FID; });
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
    const QString where = Sql("? = ?", SqlName(FKey), FID);
    FWasNew = GetFields(JexPanelFieldNames(this, FTable, where, true), {}, this);
    if (FWasNew)
        PrepareNewRecord();
    ShowRelated();
    ReadServiceID();
    AllowBillingSummary();
    SetIDVariablesAndLockRow(FID, FID);
    SetButtons(!FWasNew);
}

void TClientForm::AllowBillingSummary()
{
    if (QAction *summary = popCommands->ItemByCaption("Billing Profile &Summary"))
        summary->setEnabled(summary->isEnabled() && User.IsBillingView && AnyBillingDataForCust(CustomerID()));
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
        FID = db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", SqlName(FTable))).trimmed();
    if (FID.isEmpty())
        throw Exception("The database gave no key for the new record. Nothing has been saved; please try again.");
    if (!PutFields(isNew, {{FKey, FID}}, *this)) {
        if (isNew)
            FID.clear();
        return;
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
        SetDisplayMessageID(QString("The %1 has been successfully added.\nPlease use this opportunity to enter as much "
                                    "related information as possible.\n\nInformational message 5135")
                                .arg(QString(FKind.Name).toLower()));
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
        db1->ExecuteDeleteCommand(Sql("EXECUTE ? ?", SqlName(QString("DELETE_") + FKind.Name), FID));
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

// ---- Elsewhere on the web

void TClientForm::AddWebButtons(Page &page)
{
    Page &buttons = page.Row();
    buttons.Add(pbZozuDudid, "Send To ZozuDudid").OnClick([this] {
        const QString number =
            db1->ExecuteCommand(Sql("SELECT ZozuDudidId FROM CustomerMaster WHERE Customer_ID = ?", CustomerID()));
        OpenUrl(g_sZozuDudidURL + "/web/rec/displayClient/" + number.trimmed() + '/');
    });
    buttons.Add(btnLinkedInCompanyProfile, "LinkedIn").Hint("View Customer LinkedIn Profile").OnClick([this] {
        SearchLinkedIn("companies", CustomerName());
    });
}

QString TClientForm::CustomerName() const
{
    return db1->ExecuteCommand(Sql("SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?", CustomerID()));
}

void TClientForm::SearchLinkedIn(const QString &kind, const QString &words)
{
    QUrl page(db1->ConfigSysReadString("Korvel\\LinkedInURL") + "/search/results/" + kind + '/');
    page.setQuery("keywords=" + QUrl::toPercentEncoding(words));
    OpenUrl(page);
}

void TClientForm::ReadServiceID()
{
    FServiceID = db1->ExecuteCommand(Sql("SELECT ? FROM ? WHERE ? = ?", SqlName(FKind.ServiceID), SqlName(FTable),
                                         SqlName(FKey), FID))
                     .toInt();
    SetEnabled(pbZozuDudid, KnownToService());
}

void TClientForm::NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel)
{
    const TIniFile labels(CustomLabelINIFileName());
    const QString name = QString(FKind.Name) + "_UD_" + key;
    const QString text = labels.ReadString("CustomLabel", name, "user-defined");
    if (!text.isEmpty())
        field->SetLabel(text);
    if (freeLabel)
        SetVisible(freeLabel, labels.ValueExists("CustomLabel", name) && text.isEmpty());
}
