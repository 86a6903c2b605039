#include "receivables/InvoiceEmail.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexHoverLabel.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Shown.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/DomainFormat.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Messages.h"
#include "platform/system/OpenUrl.h"
#include "receivables/Invoices.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/GroupMail.h"

namespace
{
struct Message {
    QString Invoice, Profile, ProfileKey, Customer, Contact, Phone, Template;
    TMail Mail;
};

class TfrmInvoiceEmailPreview : public TBaseOKCancelForm
{
public:
    explicit TfrmInvoiceEmailPreview(const QStringList &invoices, int printRun, const QString &folder)
    {
        FInvoices = invoices;
        FReprintKey = printRun;
        FFolder = folder;
    }

    void Design() override
    {
        SetCaption("Preview Email");
        resize(Scaled(820, this), Scaled(640, this));
        mnuMain->SaveMenu()->SetCaption("Apply");
        mnuMain->Insert(1, "Send All", 0, [this] { SendAll(); });
        Page page(Content());
        page.Add(lblViewing);
        Page &profile = page.Group(" Customer Billing Profile ");
        for (const auto &[field, caption] :
             {std::pair(pdeBillingProfile, "Billing Profile"), std::pair(pdeCompany, "Company"),
              std::pair(pdeContactName, "Contact"), std::pair(pdeContactPhone, "Phone")})
            profile.Add(field, caption).Length(50).ReadOnly().NotSaved();
        Page &mail = page.Group(" Email Detail ");
        mail.Add(pdcmbTemplate, "Email Template").Codes("HISTORYTEMPLATE").NotSaved().NoClear().OnClick([this] {
            mnuMain->SaveMenu()->SetEnabled(TemplateChanged());
        });
        mail.Beside(cmdHistTemplates, "Templates...").Hint("Configure templates...").OnClick([this] {
            ConfigureTemplates();
        });
        for (const auto &[field, caption] :
             {std::pair(pdeTo, "To"), std::pair(pdeCC, "CC"), std::pair(pdeSubject, "Subject")})
            mail.Add(field, caption).Length(254).Width(420).ReadOnly().NotSaved();
        mail.Add(pdmemoBody, "").Length(4096).Width(420).Lines(8).ReadOnly().NotSaved();
        Page &attachment = mail.Row();
        attachment.Add(lblPDFLink);
        attachment.Add(btnShellToPDF, "Invoice As PDF...").OnClick([this] { ShowInvoice(); });
        lblPDFLink->SetOnClick([this] { ShowInvoice(); });
        Page &steps = page.Row();
        for (const auto &[button, caption, to] : {std::tuple(FFirst, "<<", -100000), std::tuple(FBefore, "<", -1),
                                                  std::tuple(FNext, ">", 1), std::tuple(FLast, ">>", 100000)})
            steps.Add(button, caption).OnClick([this, to] { Step(to); });
    }
    void FormShow() override // the list of templates is filled by now
    {
        TBaseOKCancelForm::FormShow();
        RefreshFromDB();
    }

protected:
    bool Save() override
    {
        try {
            const QuietErrors quiet(*db1);
            db1->ExecuteCommand(
                Sql("EXECUTE INVOICE_EMAILABLE_UPDATE ?, ?", pdcmbTemplate->GetCDCode().toInt(), Current().ProfileKey));
        } catch (const ESQLError &error) {
            return Refuse("Problems encountered during save operation:\n\n" + error.Message(), pdcmbTemplate);
        }
        return true;
    }
    // The template holds for all invoices of the profile: the messages are read anew, and the screen stays.
    bool Finish() override
    {
        RefreshFromDB();
        return false;
    }
    void FormClose(TCloseAction &action) override
    {
        if (Showing() && TemplateChanged() &&
            Confirmed("Changes detected for the email template of one or more invoices in this batch.  "
                      "\n\nSave changes before exiting?",
                      mbYes, TMsgType::Information))
            Save();
        TBaseOKCancelForm::FormClose(action);
    }

private:
    const Message &Current() const { return FMessages[std::size_t(FAt)]; }
    bool TemplateChanged() const { return !FMessages.empty() && pdcmbTemplate->CheckChange(); }
    void ShowInvoice() const
    {
        if (!FMessages.empty())
            ShowDocument(FFolder + '/' + lblPDFLink->GetCaption());
    }
    void ConfigureTemplates()
    {
        OpenScreen(TLoader::ShowHistoryTemplateForm, {.Modal = true});
        pdcmbTemplate->FillCombo();
        RefreshFromDB(); // a text may have changed
    }

    void RefreshFromDB()
    {
        FMessages.clear();
        for (qsizetype first = 0; first < FInvoices.size(); first += InvoicesAtOnce)
            Read(FInvoices.mid(first, InvoicesAtOnce));
        Show();
    }
    // Whether the invoice still waits: meanwhile somebody else may have voided or sent it.
    bool IsToBeSent(const QString &invoice) const
    {
        return db1->DoesTableRowExist("AR_INVOICE", Sql("DocumentKey = ? AND IsPrintNeeded = ? AND NOT EXISTS "
                                                        "(SELECT * FROM AR_DOCUMENT D WHERE D.DocumentKey = "
                                                        "AR_INVOICE.DocumentKey AND D.VoidDate IS NOT NULL)",
                                                        invoice, FReprintKey));
    }
    void Read(const QStringList &invoices)
    {
        for (const TNamedRow &row :
             db1->Rows(Sql("EXECUTE INVOICE_EMAILABLE_SELECT ?, ?", invoices.join(u','), FReprintKey))) {
            if (!IsToBeSent(row.Text("DocumentKey")))
                continue;
            Message message{row.Text("DocumentKey"),
                            row.Text("ProfileDescription"),
                            row.Text("BillingProfileKey"),
                            row.Text("Customer_Name"),
                            row.Text("ContactName"),
                            row.Text("Phone"),
                            row.Text("TemplateKey"),
                            {.To = {row.Text("InternetSMTPEmail")},
                             .CC = {},
                             .ReplyTo = {},
                             .Subject = row.Text("HistorySubject"),
                             .Body = row.Text("TemplateText")}};
            for (int copy = 1; copy <= 9; ++copy)
                if (const QString to = row.Text("InternetSMTPEmailCC" + QByteArray::number(copy)); !to.isEmpty())
                    message.Mail.CC << to;
            message.Mail.Attachments << FFolder + '/' + message.Invoice + ".pdf";
            FMessages.push_back(message);
        }
    }
    void Step(int by)
    {
        if (TemplateChanged()) {
            ShowMessageBox(
                {.Text =
                     "Changes detected for the email template of this invoice. \n\nPlease save before navigating away from this email."});
            return;
        }
        FAt = std::clamp(FAt + by, 0, int(FMessages.size()) - 1);
        Show();
    }
    void Show()
    {
        const int count = int(FMessages.size());
        lblViewing->setText(QString("Viewing %1 of %2").arg(count ? FAt + 1 : 0).arg(count));
        for (QWidget *back : {FFirst, FBefore})
            SetEnabled(back, FAt > 0);
        for (QWidget *on : {FNext, FLast})
            SetEnabled(on, FAt + 1 < count);
        mnuMain->SaveMenu()->SetEnabled(false);
        if (count == 0)
            return;
        const Message &message = Current();
        pdeBillingProfile->setLEditText(message.Profile);
        pdeCompany->setLEditText(message.Customer);
        pdeContactName->setLEditText(message.Contact);
        pdeContactPhone->setLEditText(DomainFormatPhone(message.Phone));
        pdeTo->setLEditText(message.Mail.To.first());
        pdeCC->setLEditText(message.Mail.CC.join(u';'));
        pdeSubject->setLEditText(message.Mail.Subject);
        pdmemoBody->LoadValue(message.Mail.Body);
        lblPDFLink->SetCaption(message.Invoice + ".pdf");
        pdcmbTemplate->LoadCode(message.Template);
    }

    // Each invoice is marked as soon as it has left: whatever ends the run, the next one goes on with the others.
    QStringList Send()
    {
        const WaitCursor wait;
        std::vector<TMail> mails;
        for (const Message &message : FMessages)
            mails.push_back(message.Mail);
        QStringList refused;
        SendOrShowMails(mails, [&](std::size_t number, const QString &problem) {
            const Message &message = FMessages[number];
            if (problem.isEmpty()) {
                KeepInvoices({message.Invoice}, FFolder);
                db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_PRINTNEEDED_UPDATE ?, ?", message.Invoice, FReprintKey));
            } else {
                refused << message.Invoice + ", " + message.Customer + ": " + problem;
            }
        });
        return refused;
    }
    // Nothing leaves while one has no address. What a server refuses is named and stays to be sent.
    void SendAll()
    {
        for (const Message &message : FMessages)
            if (message.Mail.To.first().isEmpty()) {
                ShowMessageBox(
                    {.Text = "Blank email address detected, billing profile.  Cancelling send.\n\nDocument: " +
                             message.Invoice + "\nBilling profile: " + message.Profile +
                             "\nCustomer: " + message.Customer,
                     .Type = TMsgType::Warning});
                return;
            }
        const RecordLock lock(*db1, "Invoices by e-mail", {}); // one clerk at a time
        std::vector<TValueChanged> gone;
        for (const Message &message : FMessages)
            if (!IsToBeSent(message.Invoice))
                gone.push_back({"Invoice " + message.Invoice, "to be sent", "void or sent"});
        if (!gone.empty()) {
            RefreshFromDB();
            RaiseNotAsShown(gone, {}, SeeItNow);
        }
        QStringList refused;
        try {
            refused = Send();
        } catch (const EMail &error) {
            ShowMessageBox({.Text = QString("Problem encountered during email transmission.\n\n") + error.what(),
                            .Type = TMsgType::Error});
            return;
        }
        if (refused.isEmpty())
            ShowMessageBox({.Text = "Invoice emails sent"});
        else
            ShowMessageBox(
                {.Text =
                     "These invoices were not sent, or not confirmed by the mail server, and remain in the list:\n\n" +
                     Listed(refused),
                 .Type = TMsgType::Error});
        SetModalResult(mrOk);
    }

    QLabel *lblViewing = Own<QLabel>("lblViewing");
    TJexxEdit *pdeBillingProfile = Own<TJexxEdit>("pdeBillingProfile"), *pdeCompany = Own<TJexxEdit>("pdeCompany"),
              *pdeContactName = Own<TJexxEdit>("pdeContactName"), *pdeContactPhone = Own<TJexxEdit>("pdeContactPhone"),
              *pdeTo = Own<TJexxEdit>("pdeTo"), *pdeCC = Own<TJexxEdit>("pdeCC"),
              *pdeSubject = Own<TJexxEdit>("pdeSubject");
    TJexxMemo *pdmemoBody = Own<TJexxMemo>("pdmemoBody");
    TJexCombo *pdcmbTemplate = Own<TJexCombo>("pdcmbTemplate");
    TJexHoverLabel *lblPDFLink = Own<TJexHoverLabel>("lblPDFLink");
    TJexButton *cmdHistTemplates = Own<TJexButton>("cmdHistTemplates");
    TJexButton *btnShellToPDF = Own<TJexButton>("btnShellToPDF"), *FFirst = Own<TJexButton>("btnFirst"),
               *FBefore = Own<TJexButton>("btnPrior"), *FNext = Own<TJexButton>("btnNext"),
               *FLast = Own<TJexButton>("btnLast");
    QStringList FInvoices;
    QString FFolder;
    std::vector<Message> FMessages;
    int FReprintKey = 0, FAt = 0;
};
} // namespace

void SendInvoices(const QStringList &invoices, int printRun, const QString &folder)
{
    OpenModalInQueue<TfrmInvoiceEmailPreview>([](auto &) {}, invoices, printRun, folder);
}
