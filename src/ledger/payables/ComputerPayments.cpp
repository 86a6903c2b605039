#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/ExecuteMany.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "ledger/payables/Fields.h"
#include "ledger/payables/OpenDocuments.h"
#include "ledger/payables/Payments.h"
#include "screens/bases/FormSettings.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <map>
#include <utility>

namespace
{
const QString AllClasses = "(ALL) - All Classifications";
const QString CommentBeginning = "Computer payments for $";

// Chooses what is due and makes a payment for each vendor; their checks are printed once the batch is approved.
class TfrmComputerPayments : public TOpenDocumentsForm
{
public:
    explicit TfrmComputerPayments(const QString &batch) : FBatchID(batch.toInt()) { SetScreenID("AP05"); }

    void Design() override;
    void FormShow() override
    {
        TOpenDocumentsForm::FormShow();
        pdcbClass->AddItem(AllClasses, 0);
        pdcbClass->SetItemIndex(0);
        pdeCheckDate->SetDate(QDate::currentDate());
        pdeCutoff->Clear();
        CutoffChanged();
        VendorsChosen();
        RefreshDocuments(Parameters());
        GetFormSettings(*this, Last);
    }
    void FormClose(TCloseAction &action) override
    {
        SaveFormSettings(*this, Last);
        TOpenDocumentsForm::FormClose(action);
    }

protected:
    void ShowTotal() override { lblTotal->setText("Total Payments:  $" + JexFormatCurr(Applied())); }
    Currency OpenBalance(int row) const override { return OwedOn(FCheckDate, row); }
    bool MayBeSaved() override;
    bool Save() override;

private:
    QString Vendor() const { return pdrbAll->GetChecked() ? QString() : pdeVendor->GetEditText(); }
    QString Parameters() const
    {
        const QDate cutoff = pdeCutoff->GetDate(); // without one nothing is due
        return Sql("?, ?, ?, NULL, NULL, NULL, ?", OrNull(Vendor()), cutoff.isValid() ? cutoff : QDate(1900, 1, 1),
                   pdckDiscounts->GetChecked(), pdcbClass->GetCDCode());
    }
    Currency OwedOn(QDate date, int row) const // less the discount, when the check is in time for it
    {
        const QDate until = QDate::fromString(gridDocuments->CellText("Discount Date", row), "M/d/yyyy");
        return TOpenDocumentsForm::OpenBalance(row) -
               (until.isValid() && date <= until ? gridDocuments->CellCurrency("Discount", row) : Currency());
    }
    void CheckDateChanged();
    void VendorsChosen();
    void CutoffChanged() { SetEnabled(pdckDiscounts, pdeCutoff->GetDate().isValid()); }
    void FindLatestDueDate();
    bool Search();
    void SearchAgain() // once all is there that a search needs
    {
        if (!MissingRequired(this, nullptr, false))
            Search();
    }
    bool MayPayDespiteCredits();
    QString Comment() const;
    void WritePayments();

    TJexRadioButton *pdrbAll = Own<TJexRadioButton>("pdrbAllVendors"),
                    *pdrbSpecific = Own<TJexRadioButton>("pdrbSpecificVendor");
    TJexxEditKey *pdeVendor = Own<TJexxEditKey>("pdeVendorID");
    QLabel *lblVendor = Own<QLabel>("lblVendor"), *lblTotal = Own<QLabel>("lblTotal");
    TJexCombo *pdcbClass = Own<TJexCombo>("pdcbClassification");
    TJexxDate *pdeCutoff = Own<TJexxDate>("pdeCutoffDate"), *pdeCheckDate = Own<TJexxDate>("pdeCheckDate");
    TJexCheckbox *pdckDiscounts = Own<TJexCheckbox>("pdckIncludeDiscountDates");
    int FBatchID;                            // 0: a new one
    QDate FCheckDate = QDate::currentDate(); // with which the field begins, without telling of a change
    inline static TFormSettings Last;
};

void TfrmComputerPayments::Design()
{
    SetCaption(QString("Create Computer Payments") + (FBatchID ? " - Batch " + QString::number(FBatchID) : QString()));
    resize(Scaled(1180, this), Scaled(700, this));
    mnuMain->Insert(2, "Refresh", 0, [this] { Search(); });
    Page page(Content());
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdrbAll, "A&ll Vendors").CaptionRight().OnClick([this] { VendorsChosen(); });
    left.Add(pdrbSpecific, "Specific &Vendor").CaptionRight().OnClick([this] { VendorsChosen(); });
    AddVendor(left, pdeVendor, lblVendor, [this] { SearchAgain(); }, {});
    pdeVendor->ValidationErrorMessage = "Please enter a valid vendor ID";
    left.Add(pdcbClass, "Vendor Classification").Codes("CodeVendorClassification").NoClear().OnClick([this] {
        SearchAgain();
    });
    right.Add(pdeCutoff, "Cutoff Date")
        .Required()
        .Hint("Documents that are due on or before this day")
        .OnChange([this] { CutoffChanged(); });
    right.New<TJexButton>("btnLatest", "Latest Due Date").Hint("Find the most recent due date").OnClick([this] {
        FindLatestDueDate();
        Search();
    });
    right.Add(pdckDiscounts, "&Include Discount Dates").OnClick([this] { Search(); });
    right.Add(pdeCheckDate, "Check Date").Required().OnChange([this] { CheckDateChanged(); });
    right.New<TJexButton>("btnSearch", "&Search").OnClick([this] {
        if (Search() && gridDocuments->GetRowCount() > 0)
            gridDocuments->setFocus();
    });
    DesignDocuments(page);
    InitializeSmoothMenuFromPopup(*mnuMain->Insert(3, "Options"), gridDocuments, *popDocuments);
    page.Add(lblTotal);
    pdrbAll->SetStateWithNoEvent(true);
    SetActiveControl(gridDocuments);
}

// What is paid as a whole stays so, with its discount or without.
void TfrmComputerPayments::CheckDateChanged()
{
    if (!pdeCheckDate->GetDate().isValid())
        return;
    const QDate before = std::exchange(FCheckDate, pdeCheckDate->GetDate());
    if (!Applied().IsZero())
        ApplyToRows([=, this](int row) {
            const Currency applied = gridDocuments->CellCurrency("Applied", row);
            return !applied.IsZero() && applied == OwedOn(before, row) ? std::optional(OpenBalance(row)) : std::nullopt;
        });
}

void TfrmComputerPayments::VendorsChosen()
{
    const bool one = pdrbSpecific->GetChecked();
    SetEnabled(pdeVendor, one);
    pdeVendor->SetRequired(one);
    if (!one) {
        pdeVendor->SetEditText({});
        lblVendor->clear();
    }
    if (Showing())
        SetControlFocus(one ? static_cast<QWidget *>(pdeVendor) : pdeCutoff);
}

void TfrmComputerPayments::FindLatestDueDate()
{
    const QString date = db1->ExecuteCommand(Sql("SELECT CONVERT(varchar(10), MAX(due_date), 101) FROM AP_DOCUMENT "
                                                 "WHERE ? IN ('', Vendor_ID) AND Balance > 0 AND VoidDate IS NULL",
                                                 Vendor()));
    pdeCutoff->SetEditText(date.isEmpty() ? QDate::currentDate().toString("MM/dd/yyyy") : date);
    CutoffChanged();
}

bool TfrmComputerPayments::Search()
{
    if (!pdeCutoff->GetDate().isValid())
        return Refuse("Please enter a valid cutoff date", pdeCutoff);
    if (pdrbSpecific->GetChecked()) {
        if (pdeVendor->GetEditText().isEmpty() || !pdeVendor->IsValidKey())
            return Refuse("Please enter a valid vendor ID", pdeVendor);
        if (pdcbClass->GetEditText() != AllClasses)
            pdcbClass->SelectCode(
                db1->ExecuteCommand(Sql("SELECT Classification FROM VendorAffiliated WHERE Vendor_ID = ?", Vendor())));
    }
    const bool allFit = RefreshDocuments(Parameters());
    if (db1->DoesTableRowExist("VendorAffiliated", Sql("Vendor_ID = ? AND on_hold = 1", Vendor())))
        StatusBar1->SetText("This vendor is on hold");
    return allFit;
}

bool TfrmComputerPayments::MayBeSaved()
{
    if (Applied() < Currency::FromCents(1))
        return Refuse("Please apply a payment amount to at least one document", pdneApply);
    int onHold = 0;
    for (int row = 1; row <= gridDocuments->GetRowCount(); ++row)
        onHold += gridDocuments->CellText("On Hold", row) == u"Yes" &&
                  gridDocuments->CellCurrency("Applied", row) > Currency();
    return (onHold == 0 || Confirmed(QString("%1 of these documents %2 on hold.\n\nPay all the same?")
                                         .arg(onHold)
                                         .arg(onHold == 1 ? "is" : "are"),
                                     mbNo)) &&
           MayPayDespiteCredits();
}

// Money that a vendor has got is hard to get back: first his credits pay what they can.
bool TfrmComputerPayments::MayPayDespiteCredits()
{
    QStringList documents, credits;
    for (int row = 1; row <= gridDocuments->GetRowCount(); ++row)
        if (gridDocuments->CellCurrency("Applied", row) > Currency())
            documents << gridDocuments->CellText("Document ID", row);
    for (const TNamedRow &vendor : db1->Rows(Sql("EXECUTE AP_CREDITS_LEFT ?", documents.join(','))))
        credits << vendor.Text("Vendor_Name") + "  $ " + JexFormatCurr(vendor.Money("Amount"));
    return credits.isEmpty() ||
           Confirmed("These vendors have credits that pay nothing yet:\n\n" + Listed(credits) +
                         "\n\nTo use them first, create a batch of the type Apply Unapplied Documents.\n\nPay the full "
                         "amounts all the same?",
                     mbNo);
}

QString TfrmComputerPayments::Comment() const
{
    return CommentBeginning + JexFormatCurr(Applied()) + " - " +
           (Vendor().isEmpty() ? QString("all vendors") : "vendor " + Vendor()) + ", cutoff date " +
           pdeCutoff->GetEditText() + (pdckDiscounts->GetChecked() ? ", including discount dates" : "");
}

// Two people may have the same documents on their screens: the second one finds them paid.
bool TfrmComputerPayments::Save()
{
    const RecordLock lock(*db1, "AP_PENDING_APPLY", "ALL", 1, 10);
    const Currency chosen = Applied();
    if (!RefreshDocuments(Parameters()) || Applied() != chosen)
        return Refuse("Some of these documents have since been paid. Please check the amounts again.", gridDocuments);
    const QString comment = Comment();
    if (FBatchID == 0)
        db1->Assign(FBatchID, db1->ExecuteCommand(Sql("EXECUTE BATCH_ADD 'AP-PAY-COMPUTER', ?", comment)).toInt());
    else // a comment of the user's own stays
        db1->ExecuteCommand(Sql("UPDATE Batch SET Comment = ? "
                                "WHERE BATCHKEY = ? AND (ISNULL(Comment, '') = '' OR Comment LIKE ?)",
                                comment, FBatchID, CommentBeginning + '%'));
    WritePayments();
    return true;
}

// One payment for each vendor and company; for some vendors one for each document.
void TfrmComputerPayments::WritePayments()
{
    std::map<QStringList, std::vector<int>> payments;
    for (int row = 1; row <= gridDocuments->GetRowCount(); ++row) {
        const auto text = [&](const char *column) { return gridDocuments->CellText(column, row); };
        if (gridDocuments->CellCurrency("Applied", row) >= Currency::FromCents(1))
            payments[{text("Vendor ID"), text("Tax Group"),
                      text("OneCheckPerInvoice") == u"1" ? text("Document ID") : QString()}]
                .push_back(row);
    }
    const QDate date = pdeCheckDate->GetDate();
    QStringList applications;
    for (const auto &[payment, rows] : payments) {
        Currency total;
        for (const int row : rows)
            total += gridDocuments->CellCurrency("Applied", row);
        const int document =
            db1->Insert(Sql("INSERT AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, "
                            "Amount, on_hold, Description, TAX_GROUP, address_id, due_date, discount_date, "
                            "discount_amount) "
                            "SELECT ?, Vendor_ID, 'PYC', ?, ?, 0, 'computer payment', ?, address_id, ?, ?, 0 "
                            "FROM VendorAffiliated WHERE Vendor_ID = ?",
                            FBatchID, date, -total, payment[1], date, date, payment[0]));
        for (const int row : rows)
            applications << SqlInsert("AP_PENDING_APPLY",
                                      {{"batch_id", FBatchID},
                                       {"document_id", document},
                                       {"applied_date", date},
                                       {"applied_document_id", gridDocuments->CellText("Document ID", row).toInt()},
                                       {"Amount", -gridDocuments->CellCurrency("Applied", row)}});
    }
    ExecuteMany(*db1, applications);
}

// With an open batch of computer payments chosen, it gets more of them.
const ScreenEntered Entered{{.Loader = TLoader::LoadComputerPayments,
                             .ScreenID = "AP05",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const bool more =
                                         request.More.value(0) == u"AP-PAY-COMPUTER" && request.More.value(1) == u"O";
                                     if (!more)
                                         return CreateComputerPayments({});
                                     const RecordLock lock(*db1, "Batch", request.Key);
                                     CreateComputerPayments(TakesPayments(request.Key) ? request.Key : QString());
                                 },
                             .Sample = {.Modal = true},
                             .Needs = SeesBooks}};
} // namespace

void CreateComputerPayments(const QString &batch)
{
    OpenModalInQueue<TfrmComputerPayments>([](auto &) {}, batch);
}
