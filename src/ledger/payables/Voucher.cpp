#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BatchTypes.h"
#include "ledger/DiscountTerms.h"
#include "ledger/banks/Splits.h"
#include "ledger/payables/Fields.h"
#include "ledger/payables/VendorAddresses.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
const QString Custom = "[Custom]";

// An invoice or a memo of a vendor, in an open batch.
class TfrmVoucher : public TBaseOKCancelForm
{
public:
    TfrmVoucher(TEnumAPBatchType type, const QString &document, const QString &batch)
        : FType(type), FCredit(type == btAPCreditMemo), FDocumentID(document.toInt()), FBatchID(batch.toInt())
    {
        SetScreenID("AP01");
        CheckForChanges();
    }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return FEditable && (FSplitsEdited || AnyChangesInsertModeOnly(this)); }

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    bool HasTerms() const { return FType != btAPDebitMemo && FType != btAPCreditMemo; }
    Currency Amount() const { return Currency(pdneAmount->GetValue()); }
    TSplitLine OwnLine() const // while it isn't split
    {
        return {pdcbCategory->GetEditText(), pdcbBranch->GetCDCode(), Amount(),
                FSplits.Lines.empty() ? 0 : FSplits.Lines[0].ReserveID};
    }
    void Load();
    void VendorChanged(bool isLoading = false);
    void ShowAddresses(const QString &chosen);
    void ApplyTerms();
    void ShowSplit();
    void EnableDisable();
    void EditSplits();

    TJexxEditKey *pdeVendor = Own<TJexxEditKey>("pdeVendorID");
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeNumber = Own<TJexxEdit>("pdeDocumentNumber"),
              *pdePO = Own<TJexxEdit>("pdePONumber"), *pdeSplit = Own<TJexxEdit>("pdeSplit");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDocumentDate"), *pdeDueDate = Own<TJexxDate>("pdeDueDate"),
              *pdeDiscountDate = Own<TJexxDate>("pdeDiscountDate");
    TJexNumEdit *pdneAmount = Own<TJexNumEdit>("pdneAmount"), *pdneDiscounted = Own<TJexNumEdit>("pdneDiscounted");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbCategory = Own<TJexCombo>("pdcbCategory"),
              *pdcbAddress = Own<TJexCombo>("pdcbPaymentAddress"), *pdcbTerms = Own<TJexCombo>("pdcbTerms");
    TJexCheckbox *pdckOnHold = Own<TJexCheckbox>("pdckOnHold");
    TJexxMemo *pdmComments = Own<TJexxMemo>("pdmComments");
    TJexGroupBox *gbTerms = Own<TJexGroupBox>("gbTerms");
    QLabel *lblVendor = Own<QLabel>("lblVendor"), *lblTaxGroup = Own<QLabel>("lblTaxGroup"),
           *lblAddress = Own<QLabel>("lblAddress");
    TJexButton *btnCategory = Own<TJexButton>("btnCategory"), *btnCalculator = Own<TJexButton>("btnCalculator");
    TMenuItem *FSplit;

    TAPDiscountTermsList FDiscountTerms;
    TSplits FSplits{smVoucher};
    const TEnumAPBatchType FType;
    const bool FCredit;
    int FDocumentID;
    const int FBatchID;
    bool FEditable = true, FSplitsEdited = false;
};

void TfrmVoucher::Design()
{
    SetCaption("Payables " + QString(APBatchTypeLabels[FType]));
    resize(Scaled(1000, this), Scaled(560, this));
    FSplit = mnuMain->Insert(2, "Split...", 0, [this] { EditSplits(); });
    Page page(Content(), "AP_PENDING_DOCUMENT");
    Page &left = page.Column(), &right = page.Column();
    AddVendor(
        left, pdeVendor, lblVendor, [this] { VendorChanged(); }, "vendor_id",
        [this] {
            // The vendor may have got the address for this invoice just now.
            ShowAddresses(pdcbAddress->GetItemIndex() < 0 ? DefaultPaymentAddress(pdeVendor->GetEditText())
                                                          : pdcbAddress->CurrentVendorPaymentAddressID());
        })
        .Required();
    left.Add(pdeDate, "Document Date", "document_date").Required().OnChange([this] { ApplyTerms(); });
    left.Add(pdneAmount, "Amount", "amount").Format(",0.00").Length(10).Required().OnExit([this] {
        ApplyTerms();
        EnableDisable();
    });
    left.Beside(btnCalculator, "Calculator").Hint("Show the calculator").OnClick([] {
        TSysInfoApps::ShowCalculator();
    });
    btnCalculator->setFocusPolicy(Qt::ClickFocus); // the next field comes after the amount
    left.Add(pdeDescription, "Description", "description").Length(50).Required();
    left.Add(pdeNumber, "Document Number", "document_number").Length(25).Null().OnExit([this] {
        ValidDocumentNumber(*pdeNumber);
    });
    left.Add(pdePO, "PO Number", "po_number").Length(50).Null();
    left.Add(pdcbBranch, "Branch", "branch_id").Codes("cfg_branchprofile").Required().OnClick([this] {
        EnableDisable();
    });
    left.Add(lblTaxGroup);
    left.Add(pdcbCategory, "Category").Codes("GL_CHECKBOOK_CATEGORY", ioDescription).Required();
    left.Beside(btnCategory, "New...").Hint("New checkbook category...").OnClick([this] {
        AddCheckbookCategory({pdcbCategory});
    });
    left.Add(pdeSplit, "Category").ReadOnly().NotSaved();

    Page &address = right.Group(" Address Detail ");
    address.Add(pdcbAddress, "Payment Address").Required().OnClick([this] {
        lblAddress->setText(PaymentAddressText(pdcbAddress->CurrentVendorPaymentAddressID()));
    });
    address.Add(lblAddress);
    Page &terms = right.Group(gbTerms, " Discount Terms ");
    terms.Add(pdcbTerms, "Terms").Codes("AP_DISCOUNT_TERMS").Required().OnClick([this] { ApplyTerms(); });
    terms.Add(pdeDueDate, "Due Date", "due_date").Required();
    terms.Add(pdeDiscountDate, "Discount Date", "discount_date").Required();
    terms.Add(pdneDiscounted, "Discounted Amount", "discount_amount").Format(",0.00").Required();
    right.Add(pdckOnHold, "Document is On Hold", "on_hold");
    right.Add(pdmComments, "Special Purchasing Comments").Lines(3).ReadOnly().NotSaved();
}

void TfrmVoucher::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Load();
    ClearChanges(this);
    if (!FEditable) {
        SetCaption(Caption() + " - View Only");
        mnuMain->SaveMenu()->SetVisible(false);
        for (TJexPanel *field : All<TJexPanel>())
            field->SetIsReadOnly(true);
    }
    SetControlFocus(FEditable && !FWasNew ? static_cast<QWidget *>(pdeDate) : pdeVendor);
}

void TfrmVoucher::Load()
{
    FDiscountTerms.ReadFromDatabase(*db1);
    pdcbTerms->AddItem(Custom, 0);
    FWasNew =
        GetFields(JexPanelFieldNames(this, "AP_PENDING_DOCUMENT", Sql("document_id = ?", FDocumentID), true), {}, this);
    SetVisible(gbTerms, HasTerms());
    if (FCredit)
        for (TJexNumEdit *amount : {pdneAmount, pdneDiscounted})
            amount->SetLValue(-amount->GetValue());
    if (!FWasNew) {
        // What an import has made belongs to its timecards or deductions.
        FEditable = !db1->DoesTableRowExist(
            "AP_PENDING_DOCUMENT_DETAIL",
            Sql("document_id = ? AND (TimecardDetailKey IS NOT NULL OR pr_deduction_item_id IS NOT NULL)",
                FDocumentID));
        FSplits.Read(FDocumentID, FCredit);
        SetCaption(Caption() + ' ' + QString::number(FDocumentID));
        VendorChanged(true);
    } else if (pdcbBranch->Count() == 1) {
        pdcbBranch->SetItemIndex(0);
    }
    ShowSplit();
}

// Shows the vendor's defaults for a new document, and what is stored for one that was entered before.
void TfrmVoucher::VendorChanged(bool isLoading)
{
    const QString vendor = pdeVendor->GetEditText();
    const TNamedRow row = db1->Row(Sql(
        "SELECT V.special_comments, C.BranchKey, G.Description AS Category, V.on_hold, V.address_id, V.discount_terms "
        "FROM VendorAffiliated V LEFT JOIN GL_CHECKBOOK C ON C.CheckbookKey = V.default_checkbook_id "
        "LEFT JOIN GL_CHECKBOOK_CATEGORY G ON G.Code = V.default_category AND G.Code > 0 WHERE V.Vendor_ID = ?",
        vendor));
    pdmComments->SetMemoText(row.Text("special_comments"));
    SetHint(pdmComments, "<qt>" + row.Text("special_comments").toHtmlEscaped() + "</qt>"); // wrapped, and whole
    QString address = row.Text("address_id"), terms = row.Text("discount_terms");
    bool onHold = row.Flag("on_hold");
    if (isLoading) {
        const TNamedRow stored = db1->Row(Sql(
            "SELECT address_id, discount_terms, on_hold FROM AP_PENDING_DOCUMENT WHERE document_id = ?", FDocumentID));
        address = stored.Text("address_id");
        terms = stored.Text("discount_terms");
        onHold = onHold || stored.Flag("on_hold");
    } else {
        if (FWasNew && (!row.Text("BranchKey").isEmpty() || pdcbBranch->Count() > 1))
            pdcbBranch->SelectCode(row.Text("BranchKey"));
        if (!FSplits.IsSplit())
            pdcbCategory->SetItemIndex(pdcbCategory->IndexOfDescription(row.Text("Category")));
    }
    pdckOnHold->SetChecked(onHold);
    ShowAddresses(address);
    pdcbTerms->SetItemIndex(std::max(0, terms.isEmpty() ? 0 : pdcbTerms->IndexOfCode(terms)));
    if (isLoading)
        EnableDisable();
    else
        ApplyTerms();
}

void TfrmVoucher::ShowAddresses(const QString &chosen)
{
    pdcbAddress->GetVendorPaymentAddresses(pdeVendor->GetEditText());
    SetEnabled(pdcbAddress, FEditable && pdcbAddress->Count() > 0);
    pdcbAddress->SelectVendorPaymentAddressID(chosen);
    lblAddress->setText(PaymentAddressText(chosen));
}

void TfrmVoucher::ApplyTerms()
{
    const TAPDiscountTerm *term = HasTerms() && pdcbTerms->GetEditText() != Custom
                                      ? FDiscountTerms.DiscountTermByCode(pdcbTerms->GetCDCode())
                                      : nullptr;
    const QDate date = pdeDate->GetDate();
    if (term && date.isValid()) {
        const auto payment = term->Apply(date, Amount());
        pdeDueDate->SetEditText(payment.DueDate.toString("MM/dd/yyyy"));
        pdeDiscountDate->SetEditText(payment.DiscountDate.toString("MM/dd/yyyy"));
        pdneDiscounted->SetValue(payment.DiscountAmount);
    } else if (term) {
        pdeDueDate->Clear();
        pdeDiscountDate->Clear();
        pdneDiscounted->SetValue(0);
    }
    EnableDisable();
}

void TfrmVoucher::ShowSplit()
{
    const bool split = FSplits.IsSplit();
    SetVisible(pdcbCategory, !split);
    SetVisible(btnCategory, !split);
    SetVisible(pdeSplit, split);
    pdeSplit->setLEditText("< Split >");
    if (!FSplits.Lines.empty()) {
        if (!split)
            pdcbCategory->SetItemIndex(pdcbCategory->IndexOfDescription(FSplits.Lines[0].Category));
        if (pdcbBranch->GetCDCode().isEmpty())
            pdcbBranch->SelectCode(FSplits.Lines[0].Branch);
    }
    EnableDisable();
}

void TfrmVoucher::EnableDisable()
{
    const bool split = FSplits.IsSplit(), custom = FEditable && pdcbTerms->GetEditText() == Custom;
    pdneAmount->SetIsReadOnly(split || !FEditable);
    SetHint(pdneAmount, split ? "This item's amount is the sum of its splits" : "");
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdeDueDate, pdeDiscountDate, pdneDiscounted})
        field->SetIsReadOnly(!custom);
    pdcbBranch->SetIsReadOnly(!FEditable || !FWasNew || split);
    const QString group = BranchIDToTaxGroup(pdcbBranch->GetCDCode());
    lblTaxGroup->setText(group.isEmpty() ? "Unknown Tax Group" : "Tax Group " + group);
    FSplit->SetEnabled(FEditable && Amount() != Currency() && !pdcbBranch->GetCDCode().isEmpty());
    FSplit->SetHint(Amount() == Currency() ? "Disabled until the Amount is not zero" : "");
}

void TfrmVoucher::EditSplits()
{
    if (!FSplits.IsSplit()) // the form's own line is the first one
        FSplits.Lines =
            pdcbCategory->GetEditText().isEmpty() ? std::vector<TSplitLine>() : std::vector<TSplitLine>{OwnLine()};
    if (FSplits.Edit(lblVendor->text(), FCredit, Amount(), pdcbBranch->GetCDCode())) {
        FSplitsEdited = true;
        if (FSplits.AskForSum(Amount())) {
            pdneAmount->SetValue(FSplits.Sum());
            ApplyTerms();
        }
    }
    ShowSplit();
    SetControlFocus(pdcbBranch);
}

bool TfrmVoucher::MayBeSaved()
{
    if (!FEditable)
        return false;
    if (Amount() < Currency())
        return Refuse("The amount must be zero or positive", pdneAmount);
    return ValidDocumentNumber(*pdeNumber) && !FSplits.DiffersFrom(Amount()) &&
           BillMayComeTwice(pdeVendor->GetEditText(), APDocumentType[FType], pdeNumber->GetEditText(),
                            pdeDate->GetDate(), FCredit ? -Amount() : Amount(), FDocumentID);
}

bool TfrmVoucher::Save()
{
    const QString branch = pdcbBranch->GetCDCode(), terms = pdcbTerms->GetEditText();
    const auto stored = [&](Currency amount) { return FCredit ? -amount : amount; };
    const QDate date = pdeDate->GetDate();
    if (FWasNew)
        FDocumentID = db1->Insert(
            Sql("INSERT AP_PENDING_DOCUMENT (batch_id, document_type) VALUES (?, ?)", FBatchID, APDocumentType[FType]));
    if (db1->ExecuteDeleteCommand(
            SqlUpdate("AP_PENDING_DOCUMENT",
                      {{"Vendor_ID", pdeVendor->GetEditText()},
                       {"document_date", date},
                       {"Amount", stored(Amount())},
                       {"on_hold", pdckOnHold->GetChecked()},
                       {"Description", pdeDescription->GetEditText()},
                       {"document_number", OrNull(pdeNumber->GetEditText())},
                       {"TAX_GROUP", PRTaxGroupKeyFromBranchID(branch)},
                       {"branch_id", branch},
                       {"address_id", pdcbAddress->CurrentVendorPaymentAddressID().toInt()},
                       {"discount_terms", OrNull(HasTerms() && terms != Custom ? pdcbTerms->GetCDCode() : QString())},
                       {"due_date", HasTerms() ? pdeDueDate->GetDate() : date},
                       {"discount_date", HasTerms() ? pdeDiscountDate->GetDate() : date},
                       {"discount_amount", stored(HasTerms() ? Currency(pdneDiscounted->GetValue()) : Amount())},
                       {"po_number", OrNull(pdePO->GetEditText())}},
                      Sql("document_id = ?", FDocumentID))))
        return Refuse("This document is no longer open. Someone has approved or deleted its batch.");
    if (!FSplits.IsSplit())
        FSplits.Lines = {OwnLine()};
    FSplits.WriteVoucher(FDocumentID, FCredit);
    return true;
}

const ScreenEntered Entered{{.Loader = TLoader::LoadVoucher,
                             .ScreenID = "AP01",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     OpenModalInQueue<TfrmVoucher>([](auto &) {},
                                                                   TEnumAPBatchType(request.More.value(0).toInt()),
                                                                   request.Key, request.Context);
                                 },
                             .Sample = {.Context = "0", .More = {"0"}, .Modal = true},
                             .Needs = SeesBooks}};
} // namespace
