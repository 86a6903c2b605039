#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Files.h"
#include "foundation/services/Paths.h"
#include "history/CallReportParts.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "screens/shared/HistoryAttachment.h"

#include <QDir>
#include <QFileDialog>

// To whom an entry is mailed, and the file that it carries.

// ---- Mail

void TfrmHistoryCallReport::PageChanged()
{
    const bool isSet = AnyRecipient();
    if (PageControl1->ActivePage() != tsOptions) {
        tsOptions->SetCaption(isSet ? "Options (Set)" : "Options");
        return;
    }
    if (FRequest.Keys.isEmpty() && FRequest.Tasks.isEmpty())
        ReadAddresses(JEX_CONTEXT_IDS[FContext], FKey);
}

// Of many records those are chosen that have an address.
void TfrmHistoryCallReport::OfferManyRecipients()
{
    struct TMany {
        TJexContext Context;
        std::size_t Recipient;
        const char *Text;
    };
    static constexpr TMany many[] = {{ctEmployee, 0, "All selected employees"},
                                     {ctCustomer, 4, "All selected customers"},
                                     {ctDivision, 6, "All selected divisions"},
                                     {ctDivision, 4, "All customers associated with the divisions"},
                                     {ctContact, 2, "All selected contacts"},
                                     {ctContact, 6, "All divisions associated with the contacts"},
                                     {ctContact, 4, "All customers associated with the contacts"}};
    for (const TMany &each : many)
        if (each.Context == FContext) {
            Recipients[each.Recipient].Address->setText(each.Text + QString(" with email addresses"));
            SetEnabled(Recipients[each.Recipient].Box, true);
        }
}

// A person without an address can't be chosen.
void TfrmHistoryCallReport::ReadAddresses(const QString &context, const QString &key)
{
    if (key.isEmpty())
        return;
    const WaitCursor wait;
    TStoredProcedure addresses("JexSYS_GetEmailAddressesForHistory");
    addresses.ParamByName("Type").SetAsString(context);
    addresses.ParamByName("Key").SetAsString(key);
    addresses.Execute();
    for (std::size_t i = 0; i < RecipientCount; ++i) {
        const QString address = addresses.ParamByName(RecipientKinds[i].AddressOf).GetAsString().trimmed();
        Recipients[i].Address->setText(address);
        if (FRequest.Keys.isEmpty())
            SetEnabled(Recipients[i].Box, !address.isEmpty());
    }
}

void TfrmHistoryCallReport::OtherChanged()
{
    const bool isChosen = pdckOther->GetChecked();
    SetEnabled(pdeOther, isChosen);
    pdeOther->SetRequired(isChosen);
    if (!isChosen)
        pdeOther->Clear();
    else if (PageControl1->ActivePage() == tsOptions)
        pdeOther->SetFocus();
}

QStringList TfrmHistoryCallReport::Chosen() const
{
    QStringList chosen;
    for (std::size_t i = 0; i < RecipientCount; ++i)
        if (Recipients[i].Box->GetChecked())
            chosen << RecipientKinds[i].Caption;
    if (const QString other = pdeOther->GetEditText(); !other.isEmpty())
        chosen << other;
    return chosen;
}

TMailedTo TfrmHistoryCallReport::Mailed() const
{
    TMailedTo mailed{.Other = pdeOther->GetEditText()};
    for (std::size_t i = 0; i < RecipientCount; ++i)
        if (RecipientKinds[i].Flag)
            mailed.*RecipientKinds[i].Flag = Recipients[i].Box->GetChecked();
    return mailed;
}

// Everybody once, but for an employee, whose two addresses both get the message.
QStringList TfrmHistoryCallReport::AddressesToMail() const
{
    QStringList addresses;
    const auto add = [&](const QString &text, bool always = false) {
        const QString address = text.trimmed();
        if (!address.isEmpty() && (always || !addresses.contains(address, Qt::CaseInsensitive)))
            addresses << address;
    };
    for (std::size_t i = 0; i < RecipientCount; ++i)
        if (Recipients[i].Box->GetChecked())
            add(Recipients[i].Address->text(), i < 2);
    for (const QString &other : pdeOther->GetEditText().split(';'))
        add(other);
    return addresses;
}

void TfrmHistoryCallReport::SendItem()
{
    if (!AnyRecipient())
        return;
    if (FRequest.Keys.isEmpty())
        ReadAddresses(JEX_CONTEXT_IDS[FContext], FKey);
    QStringList attachments;
    if (const THistoryPreset *preset = FRequest.Preset; preset && !preset->MailFolder.trimmed().isEmpty()) {
        const QDir folder(preset->MailFolder);
        for (const QString &file : folder.entryList({"*.rtf", "*.RTF"}, QDir::Files))
            attachments << folder.filePath(file);
    } else if (!FAttachment.isEmpty()) {
        if (!QFile::exists(AttachmentFile()) && !FHistoryID.isEmpty())
            FetchHistoryAttachment(FHistoryID, AttachmentFile(), *db1);
        attachments << AttachmentFile();
    }
    pdleMail->FSubject = pdeSubject->GetEditText();
    pdleMail->FBody = pdmComment->GetMemoText();
    pdleMail->A_SendMail = true;
    for (const QString &address : AddressesToMail()) {
        pdleMail->SetEditText(address);
        pdleMail->SendMailWithAttachments(attachments);
    }
}

// ---- Attachment

QString TfrmHistoryCallReport::AttachmentFile() const
{
    return db1->ReadWritePathConfigUserDSN() + FAttachment;
}

void TfrmHistoryCallReport::ShowAttachment(const QString &name)
{
    FAttachment = QFileInfo(name).fileName();
    lblAFileName->setText(FAttachment.isEmpty() ? "(None)" : FAttachment);
    SetEnabled(bView, !FAttachment.isEmpty());
    SetEnabled(bClear, !FAttachment.isEmpty());
    const bool canBeResume =
        QStringList{"RTF", "TXT", "PDF", "DOC", "DOCX"}.contains(QFileInfo(FAttachment).suffix().trimmed().toUpper());
    SetEnabled(pdckResume, canBeResume);
    if (!canBeResume)
        pdckResume->SetStateWithNoEvent(false);
}

void TfrmHistoryCallReport::SetAttachment(const QString &file, bool isResume)
{
    const QString name = QFileInfo(file).fileName();
    if (name.size() > 80) {
        ShowMessageBox(
            {.Text = "Attachment file names must be 80 characters or less in length", .Type = TMsgType::Error});
        return;
    }
    const QString copy = db1->ReadWritePathConfigUserDSN() + name;
    if (QFileInfo(copy) != QFileInfo(file)) {
        QFile::remove(copy);
        if (!QFile::copy(file, copy))
            throw Exception("The attachment can't be read: " + file);
        QFile::setPermissions(copy, QFile::permissions(copy) | QFile::WriteOwner);
    }
    ShowAttachment(name);
    pdckResume->SetStateWithNoEvent(isResume);
    FViewedAttachment = true;
}

void TfrmHistoryCallReport::ChooseAttachment()
{
    QFileDialog dialog(this, "Add Attachment");
    PrepStandardOpenDlg(dialog, GetScreenID() + "_A");
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, GetScreenID() + "_A");
    SetAttachment(dialog.selectedFiles().first(), false);
}

void TfrmHistoryCallReport::ClearAttachment()
{
    if (MessageMSG3("Clear the existing attachment?"))
        ShowAttachment({});
}

void TfrmHistoryCallReport::ViewAttachment()
{
    if (!QFile::exists(AttachmentFile()))
        FetchHistoryAttachment(FHistoryID, AttachmentFile(), *db1);
    FViewedAttachment = true;
    FReleased = false;
    OLEWithAcrobatXSupport(AttachmentFile(), FReleased, [this](bool visible) { SetVisible(bolekill, visible); });
}

// The entry itself is stored by then: a file that can't be read is told, and the entry stays.
void TfrmHistoryCallReport::StoreAttachment(const QString &historyId)
{
    if (FAttachment.isEmpty()) {
        if (FHadAttachment)
            DeleteHistoryAttachment(historyId, *db1);
        return;
    }
    if (!FViewedAttachment)
        return; // as it was loaded
    WaitForOLE(AttachmentFile(), true);
    StoreHistoryAttachment(historyId, AttachmentFile(), pdckResume->GetChecked(), *db1);
}

void TfrmHistoryCallReport::StorePlannerAttachment(const QString &plannerId)
{
    if (FAttachment.isEmpty())
        return;
    QFile file(AttachmentFile());
    if (!file.open(QFile::ReadOnly))
        throw Exception(QString("%1 can't be read: %2").arg(file.fileName(), file.errorString()));
    TStoredProcedure store("JexSetPlannerAttachment");
    store.ParamByName("PlannerKey").SetAsString(plannerId);
    store.ParamByName("IsAttachResume").SetAsInteger(pdckResume->GetChecked());
    store.ParamByName("AttachType").SetAsString(FAttachment.contains('.') ? FAttachment : FAttachment + '.');
    store.ParamByName("AttachBinary").SetAsBytes(file.readAll());
    store.Execute();
}
