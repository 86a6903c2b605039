#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "receivables/Invoices.h"
#include "receivables/receivables.h"
#include "screens/bases/BaseForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/lookups/List.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"
#include "screens/shared/RecordNames.h"

// What a billing profile or a whole customer owes, has bought and has paid, and all that can be done with one invoice.

namespace
{
class Tfrminvoicepayments : public TBaseViewGridForm
{
public:
    explicit Tfrminvoicepayments(const QString &original, const QString &outstanding, const QString &invoice)
        : FInvoice(invoice)
    {
        FTexts = {"Invoice #" + invoice, "Original: " + original, "Remaining: " + outstanding};
        viewGridSQL->SetJexSQLParameters(Sql("?", invoice));
    }
    void Design() override
    {
        SetCaption("Invoice Payment Details");
        resize(Scaled(640, this), Scaled(360, this));
        Page page(Content());
        Page &top = page.Row();
        for (int i = 0; i < 3; ++i)
            top.New<QLabel>("lblInvoice" + QString::number(i), FTexts[i]);
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure("GRID_AR_INVOICE_PAYMENTS");
        auto *menu = Own<TJexPopupMenu>("popPayment");
        QAction *takeBack = menu->Add("Take Back", [this] { TakeBack(); });
        menu->OnPopup = [=, this] {
            takeBack->setEnabled(Allows("CM08", stReadWriteChange) && User.IsBillingEdit &&
                                 viewGridSQL->CellCurrency("Amount") > Currency());
        };
        viewGridSQL->PopupMenu = menu;
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        viewGridSQL->RefreshSQL();
    }

private:
    // It was applied to the wrong invoice.
    void TakeBack()
    {
        const QString other = viewGridSQL->CellText("Document");
        const bool pays = FInvoice.startsWith("PMT") || FInvoice.startsWith("CRM");
        const QString payment = pays ? FInvoice : other, document = pays ? other : FInvoice;
        if (!Confirmed("Take back what " + payment + " has paid of " + document +
                           "?\n\nIt can be applied to another document then.",
                       mbNo))
            return;
        if (!Act(*viewGridSQL, [&] { db1->ExecuteCommand(Sql("EXECUTE AR_APPLY_UNDO ?, ?", payment, document)); }))
            return;
        Guarded([&] { ExecuteGLBatchPrepare(payment, {}, {}, btARtoGL); });
        SetModalResult(mrOk);
    }
    const QString FInvoice;
    QStringList FTexts;
};

class TfrmCustomerBillingProfileSummary : public TBaseForm
{
public:
    TfrmCustomerBillingProfileSummary() { SetScreenID("CM08"); }

    void OpenProfile(const QString &billingProfile)
    {
        FBillingProfileID = billingProfile;
        FCustomerID = db1->ExecuteCommand(
            Sql("SELECT CustomerKey FROM CustomerBillingProfile WHERE BillingProfileKey = ?", billingProfile));
        Load(true);
    }
    void OpenCustomer(const QString &customerId, const QString &document)
    {
        FCustomerID = customerId;
        FInvoiceNumber = document;
        FBillingProfileID = db1->ExecuteCommand(
            Sql("SELECT MIN(BillingProfileKey) FROM CustomerBillingProfile WHERE CustomerKey = ?", customerId));
        Load(false);
    }
    bool Shows(const QString &billingProfile, const QString &customerId) const
    {
        return billingProfile.isEmpty() ? FCustomerID == customerId
                                        : OfProfile() && FBillingProfileID == billingProfile;
    }

    void Design() override;
    void FormShow() override
    {
        TBaseForm::FormShow();
        for (const char *caption : {"Save", "Delete", "Print", "Audit Trail"})
            if (TMenuItem *item = MenuRegular->MenuItemByCaption(caption))
                item->SetVisible(false);
        ShowCaption();
    }
    void CalledAgain() override { bRefreshClick(); }
    void bRefreshClick() override
    {
        LoadFigures();
        TBaseForm::bRefreshClick();
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (shift == Qt::NoModifier && IsEnter(key) && viewGridSQL->isAncestorOf(focusWidget())) {
            key = 0;
            ShowDetails();
        } else {
            TBaseForm::FormKeyDown(key, shift);
        }
    }
    bool ChangesMade() override { return false; }

private:
    bool OfProfile() const { return cbUseBillingProfile->GetChecked(); }
    void Load(bool ofProfile)
    {
        cbUseBillingProfile->SetStateWithNoEvent(ofProfile);
        LoadFigures();
        SetIDVariablesAndLockRow(FCustomerID, FCustomerID);
        SetButtons(true);
    }
    void LoadFigures();
    void ShowCaption();
    void DesignCommands();
    void Offer();
    bool Change(const QString &statement, bool toLedger);
    void Reprint();
    void ShowDetails()
    {
        if (Document().startsWith("IVC") && ShowInvoiceDetails(Document()))
            LoadFigures();
    }
    void ShowPayments()
    {
        if (OpenModalInQueue<Tfrminvoicepayments>([](auto &) {}, Cell("Original Amount"), Cell("Outstanding"),
                                                  Document()) == mrOk)
            LoadFigures();
    }
    QString Cell(const char *column) const { return viewGridSQL->CellText(column); }
    QString Document() const { return Cell("Doc Number"); }

    TJexCheckbox *cbUseBillingProfile = Own<TJexCheckbox>("cbUseBillingProfile");
    TJexxEdit *CustomerKey = Own<TJexxEdit>("CustomerKey"),
              *CurrentBillingProfile = Own<TJexxEdit>("CurrentBillingProfile");
    QLabel *lblCustomer = Own<QLabel>("lblCustomer"), *lblProfile = Own<QLabel>("lblProfile");
    TJexButton *btnPOTracking = Own<TJexButton>("btnPOTracking"), *btnAging = Own<TJexButton>("btnAging");
    TJexNumEdit *pdneTotalCreditLimit = Own<TJexNumEdit>("pdneTotalCreditLimit");
    TJexGroupBox *gbSummary = Own<TJexGroupBox>("gbSummary");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TJexPopupMenu *popInvoice = Own<TJexPopupMenu>("popInvoice");
    QAction *FVoid, *FBillAgain, *FReprint, *FMemo, *FPayments, *FWriteOff, *FRecover, *FView, *FUnderPay;
    QString FCustomerID, FBillingProfileID, FInvoiceNumber;
};

void TfrmCustomerBillingProfileSummary::Design()
{
    SetCaption("Billing Profile Summary");
    resize(Scaled(1160, this), Scaled(760, this));
    Page page(Content());
    Page &whose = page.Row();
    whose.Add(CustomerKey, "Customer ID").Length(8).ReadOnly().NotSaved().Jump([this] {
        OpenScreen(TLoader::LoadCustomerMasterForm, {.Key = FCustomerID});
    });
    whose.Add(lblCustomer);
    whose.Add(cbUseBillingProfile, "&Use Billing Profile").NotSaved().OnClick([this] {
        if (OfProfile() && !CheckBranchSecurity("CBP", FBillingProfileID))
            cbUseBillingProfile->SetStateWithNoEvent(false);
        LoadFigures();
        ShowCaption();
    });
    Page &profile = page.Row();
    profile.Add(CurrentBillingProfile, "Billing Profile")
        .Length(8)
        .NotSaved()
        .Lookup([this] {
            if (!LookUpProfileOfCustomer(*CurrentBillingProfile, FCustomerID))
                return;
            if (!CheckBranchSecurity("CBP", CurrentBillingProfile->GetEditText()))
                return CurrentBillingProfile->SetEditText(FBillingProfileID);
            FBillingProfileID = CurrentBillingProfile->GetEditText();
            LoadFigures();
            ShowCaption();
        })
        .Jump([this] {
            OpenScreen(TLoader::LoadBillingProfileForm, {.Key = FBillingProfileID, .Context = FCustomerID});
        });
    CurrentBillingProfile->SetBoxIsReadOnly(true); // it is chosen, not typed
    profile.Add(lblProfile);
    profile.Add(btnPOTracking, "PO Tracking").Hint("View PO Tracking").OnClick([this] {
        ChoosePurchaseOrder(FBillingProfileID, FCustomerID);
    });
    profile.Add(btnAging, "Aging Summary").OnClick([this] {
        OpenScreen(TLoader::LoadReceivableAging,
                   {.Key = FCustomerID, .Context = OfProfile() ? FBillingProfileID : QString(), .Modal = true});
    });

    Page &summary = page.Group(gbSummary, "");
    gbSummary->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    const auto amount = [](Page &place, const char *name, const char *label, const char *format = "$,0.00;($,0.00)") {
        place.New<TJexNumEdit>(name, label, name).Format(format).ReadOnly().NotSaved().Length(13);
    };
    const auto days = [](Page &place, const char *name, const char *label) {
        place.New<TJexxEdit>(name, label, name).AlignRight().ReadOnly().NotSaved().Length(13); // nobody may have paid
    };
    const auto date = [](Page &place, const char *name, const char *label) {
        place.New<TJexxDate>(name, label, name).ReadOnly().NotSaved();
    };
    Page &year = summary.Column(), &history = summary.Column(), &balance = summary.Column(), &aging = summary.Column();
    amount(year, "YTDHours", "Hours This Year", ",0.00;-,0.00");
    amount(year, "YTDSales", "Sales This Year");
    amount(year, "YTDCost", "Pay This Year");
    days(year, "DaysToPayYTD", "Days to Pay This Year");
    date(year, "FirstInvoiceDate", "First Invoice");
    amount(history, "HTDHours", "Hours to Date", ",0.00;-,0.00");
    amount(history, "HTDSales", "Sales to Date");
    amount(history, "HTDCost", "Pay to Date");
    days(history, "DaysToPayHTD", "Days to Pay to Date");
    date(history, "LastTransactionDate", "Last Transaction");
    amount(balance, "Balance", "Balance");
    balance.Add(pdneTotalCreditLimit, "Credit Limit").Format("$,0.00;($,0.00)").ReadOnly().NotSaved().Length(13);
    amount(balance, "LastPaymentAmount", "Last Payment");
    date(balance, "LastPaymentDate", "Paid On");
    amount(aging, "AgingBin1", "Up to 30 Days Old");
    amount(aging, "AgingBin2", "31 to 60 Days Old");
    amount(aging, "AgingBin3", "61 to 90 Days Old");
    amount(aging, "AgingBin4", "Over 90 Days Old");
    page.New<QLabel>(
        "lblNote",
        "Note:  Amounts shown are based on HOURLY paycodes, not piecework, bonuses, vacation, expenses, etc.");
    page.Add(viewGridSQL);
    viewGridSQL->SetJexSQLProcedure("GRID_CM_GetInvoiceDetails");
    viewGridSQL->DecidesNothing({"Days", "Attached"});
    SetActiveControl(viewGridSQL);
    DesignCommands();
}

// A finance charge is for all that was overdue, and stays. An invoice was paid before it if all its payments had been
// entered by then: their dates are those of the customer's checks.
QString InterestOn(const QString &invoice)
{
    const QStringList charges =
        db1->GetOneColumn(Sql("SELECT RTRIM(F.DocumentKey) FROM AR_DOCUMENT D JOIN AR_DOCUMENT F "
                              "ON F.BillingProfileKey = D.BillingProfileKey AND F.DocumentKey LIKE 'FIN%' "
                              "AND F.VoidDate IS NULL AND F.DocumentDate > D.DueDate WHERE D.DocumentKey = ? "
                              "AND (D.PaidDate IS NULL OR F.CreateDateTime < (SELECT MAX(P.CreateDateTime) "
                              "FROM AR_APPLY_DETAIL X JOIN AR_APPLY A ON A.DetailKey = X.apply_id "
                              "JOIN AR_DOCUMENT P ON P.DocumentKey = A.document_id "
                              "WHERE X.applied_document_id = D.DocumentKey))",
                              invoice),
                          1);
    return charges.isEmpty()
               ? QString()
               : "\n\nInterest was charged on it: " + charges.join(", ") + ". To take that back, enter a credit memo.";
}

void TfrmCustomerBillingProfileSummary::DesignCommands()
{
    FVoid = popInvoice->Add("Void Invoice", [this] {
        const QString invoice = Document();
        const bool isPaid = viewGridSQL->CellCurrency("Outstanding") != viewGridSQL->CellCurrency("Original Amount");
        if (Confirmed(QString("Void this invoice?") +
                          (isPaid ? "\n\nWhat was paid for it can be applied to other invoices then." : "") +
                          InterestOn(invoice),
                      mbNo) &&
            Change(Sql("EXECUTE AR_INVOICE_VOID ?", invoice), true))
            OfferToBillAgain(invoice);
    });
    FBillAgain = popInvoice->Add("Bill Hours Again", [this] { OfferToBillAgain(Document()); });
    FReprint = popInvoice->Add("Mark for Reprint", [this] { Reprint(); });
    FMemo = popInvoice->Add("Reprint Memo", [this] { ShowMemo(Document()); });
    FPayments = popInvoice->Add("Payment Details", [this] { ShowPayments(); });
    FWriteOff = popInvoice->Add(
        "Write Off", [this] { Change(Sql("EXECUTE AR_WRITE_OFF_INVOICE ?, 'WRITEOFF'", Document()), true); });
    FRecover = popInvoice->Add("Recover Write Off",
                               [this] { Change(Sql("EXECUTE AR_WRITE_OFF_RECOVERY_INVOICE ?", Document()), true); });
    FView = popInvoice->Add("View Invoice", [this] { ShowStoredInvoice(Document()); });
    FUnderPay = popInvoice->Add(
        "Under Payment", [this] { Change(Sql("EXECUTE AR_WRITE_OFF_INVOICE ?, 'UNDERPAY'", Document()), true); });
    FUnderPay->setVisible(db1->ConfigSysYesNo(Setting::PEOActivate));
    popInvoice->OnPopup = [this] { Offer(); };
    viewGridSQL->PopupMenu = popInvoice;
    InitializeSmoothMenuFromPopup(*MenuRegular->OptionsMenu(), nullptr, *popInvoice);
    viewGridSQL->OnDblClick = [this] { ShowDetails(); };
}

// What the row allows. Money is changed only by those who may.
void TfrmCustomerBillingProfileSummary::Offer()
{
    const QString document = Document();
    const bool recovered = Cell("Recovered") == u"Yes" || Cell("Recovered") == u"1", any = !document.isEmpty(),
               may = HereIAm1->MaySave() && User.IsBillingEdit && any, // which reads the user's rights anew
        writtenOff = viewGridSQL->CellCurrency("Write Off") != Currency();
    FVoid->setEnabled(may && document.startsWith("IVC") && !Cell("Status").contains("(*)"));
    FBillAgain->setEnabled(may && document.startsWith("IVC") && Cell("Status").startsWith("Void"));
    FReprint->setEnabled(may);
    FPayments->setEnabled(any);
    FMemo->setEnabled(document.startsWith("CRM") || document.startsWith("DRM"));
    // Also what was recovered, and what a check had paid that bounced: the customer may never pay it after all.
    const bool isOwed = !document.startsWith("PMT") && !document.startsWith("CRM");
    FWriteOff->setEnabled(may && isOwed && viewGridSQL->CellCurrency("Outstanding") > Currency());
    FUnderPay->setEnabled(FWriteOff->isEnabled());
    FRecover->setEnabled(may && writtenOff && !recovered);
    FView->setEnabled(any && Cell("Attached") != u"NA");
}

bool TfrmCustomerBillingProfileSummary::Change(const QString &statement, bool toLedger)
{
    const WaitCursor wait;
    const QString document = Document();
    const bool done = Act(*viewGridSQL, [&] { db1->ExecuteCommand(statement); });
    if (done && toLedger)
        Guarded([&] { ExecuteGLBatchPrepare(document, {}, {}, btARtoGL); });
    LoadFigures();
    return done;
}

void TfrmCustomerBillingProfileSummary::Reprint()
{
    try {
        const QuietErrors quiet(*db1);
        db1->ExecuteCommand(Sql("EXECUTE INVOICE_RANGESET 'REPRINT', ?, ?, ?", Document(), Document(), User.ID));
    } catch (const ESQLError &error) {
        ShowMessageBox(
            {.Text = "Problem encountered with reprint marking. \n\n" + error.Message(), .Type = TMsgType::Error});
        return;
    }
    ShowMessageBox({.Text = "Item successfully marked for reprint."});
}

void TfrmCustomerBillingProfileSummary::LoadFigures()
{
    const bool ofProfile = OfProfile();
    GetFields(Sql("SELECT YTDHours, YTDSales, YTDCost, HTDHours, HTDSales, HTDCost, Balance, "
                  "InvoiceFirstDate AS FirstInvoiceDate, TransactionLastDate AS LastTransactionDate, "
                  "PaymentLastDate AS LastPaymentDate, PaymentLastAmount AS LastPaymentAmount, DaysToPayHTD, "
                  "DaysToPayYTD, AgingBin1, AgingBin2, AgingBin3, AgingBin4 FROM ? WHERE ? = ?",
                  SqlName(ofProfile ? "AR_BILLING_PROFILE_SUMMARY" : "AR_CUSTOMER_SUMMARY"),
                  SqlName(ofProfile ? "BillingProfileKey" : "CustomerKey"),
                  ofProfile ? FBillingProfileID : FCustomerID),
              {}, this);
    cbUseBillingProfile->SetStateWithNoEvent(ofProfile); // a profile without business has no row
    CustomerKey->setLEditText(FCustomerID);
    CurrentBillingProfile->setLEditText(FBillingProfileID);
    lblCustomer->setText(CustomerNameFromID(FCustomerID));
    lblProfile->setText(db1->ExecuteCommand(
        Sql("SELECT ProfileDescription FROM CustomerBillingProfile WHERE BillingProfileKey = ?", FBillingProfileID)));
    for (QWidget *control : std::initializer_list<QWidget *>{CurrentBillingProfile, lblProfile, btnPOTracking})
        SetVisible(control, ofProfile);
    pdneTotalCreditLimit->SetLabel(ofProfile ? "Billing Profile Credit Limit" : "Total Customer Credit Limit");
    pdneTotalCreditLimit->LoadValue(db1->ExecuteCommand(
        Sql("SELECT ISNULL(SUM(CreditLimit), 0) FROM CustomerBillingProfile WHERE ? = ?",
            SqlName(ofProfile ? "BillingProfileKey" : "CustomerKey"), ofProfile ? FBillingProfileID : FCustomerID)));
    gbSummary->SetLabel(ofProfile ? " Summary Information for Current Profile "
                                  : " Summary Information for Current Customer ");
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", ofProfile ? FBillingProfileID : FCustomerID, ofProfile ? "BP" : "CM"));
    viewGridSQL->RefreshSQL();
    if (!FInvoiceNumber.isEmpty()) // to begin with
        viewGridSQL->SelectRow({"Doc Number"}, {std::exchange(FInvoiceNumber, {})});
}

void TfrmCustomerBillingProfileSummary::ShowCaption()
{
    SetCaption(FCaptionHeader + " - " + (OfProfile() ? lblProfile : lblCustomer)->text());
}

void OpenSummary(const QString &billingProfile, const QString &customerId, const QString &document)
{
    if (billingProfile.isEmpty() && customerId.isEmpty())
        return;
    OpenInQueue<TfrmCustomerBillingProfileSummary>([&](auto &open) { return open.Shows(billingProfile, customerId); },
                                                   [&](auto &screen) {
                                                       if (billingProfile.isEmpty())
                                                           screen.OpenCustomer(customerId, document);
                                                       else
                                                           screen.OpenProfile(billingProfile);
                                                   });
}

QString ProfileOfDivision(const QString &division)
{
    return db1->ExecuteCommand(Sql("SELECT BillingProfileKey FROM DivisionMaster WHERE DIVISION_ID = ?", division));
}

const ScreenEntered Profile{{.Loader = TLoader::LoadCustBillingProfileSummaryForm,
                             .ScreenID = "CM08",
                             .Open = [](const TOpenRequest &request) { OpenSummary(request.Key, {}, {}); },
                             .Sample = {.Key = "00000019"},
                             .Needs = {&TUser::IsBillingView},
                             .Of = KeyOf("CBP")}};
// The context is a document to begin with.
const ScreenEntered Customer{
    {.Loader = TLoader::LoadCustBillingProfileSummaryFormFromCustomerID,
     .ScreenID = "CM08",
     .Open = [](const TOpenRequest &request) { OpenSummary({}, request.Key, request.Context); },
     .Sample = {.Key = "00000001"},
     .Needs = {&TUser::IsBillingView}}};
const ScreenEntered Division{
    {.Loader = TLoader::LoadCustBillingProfileSummaryFormFromDivisionID,
     .ScreenID = "CM08",
     .Open = [](const TOpenRequest &request) { OpenSummary(ProfileOfDivision(request.Key), {}, {}); },
     .Sample = {.Key = "00000001"},
     .Needs = {&TUser::IsBillingView},
     .Of =
         [](const TOpenRequest &request) {
             return TRecordOfBranch{"CBP", ProfileOfDivision(request.Key)};
         }}};
} // namespace
