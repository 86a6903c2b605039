#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "ledger/ledger.h"
#include "ledger/payables/Fields.h"
#include "ledger/payables/Payments.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
// A check written by hand, or a payment by card.
class TfrmVendorPayment : public TBaseOKCancelForm
{
public:
    explicit TfrmVendorPayment(const QString &batch) : FBatchID(batch.toInt()) { SetScreenID("AP06"); }

    void Design() override
    {
        SetCaption("Manual Vendor Payment - Batch " + QString::number(FBatchID));
        resize(Scaled(680, this), Scaled(380, this));
        Page page(Content(), "AP_PENDING_DOCUMENT");
        AddVendor(page, pdeVendor, lblVendor, {}).Required();
        page.Add(pdcbTaxGroup, "Tax Group", "tax_group").Codes("PR_TAX_GROUP").Required();
        page.Add(pdeDate, "Document Date", "document_date").Required();
        page.Add(pdeDescription, "Description", "description").Length(50).Required();
        page.Add(pdneAmount, "Amount", "amount").Format(",0.00").Length(13).Required();
        page.Add(pdcbBranch, "Branch", "branch_id").Codes("cfg_branchprofile").Required();
        page.Add(pdcbCheckbook, "Checkbook", "pay_checkbook").Codes("GL_CHECKBOOK").Required();
        page.Add(pdeNumber, "Document Number", "document_number").Length(25).Required().OnExit([this] {
            ValidDocumentNumber(*pdeNumber);
        });
        SetActiveControl(pdeVendor->GetEdt());
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        const TNamedRow stored = db1->Row(Sql(
            "SELECT document_id, ISNULL(CONVERT(varchar(20), NULLIF(pay_check_number, 0)), PAY_CREDIT_CARD) AS Number "
            "FROM AP_PENDING_DOCUMENT WHERE batch_id = ?",
            FBatchID));
        FDocumentID = int(stored.Number("document_id"));
        FWasNew = GetFields(JexPanelFieldNames(this, "AP_PENDING_DOCUMENT", Sql("document_id = ?", FDocumentID), true),
                            {}, this);
        pdneAmount->SetLValue(-pdneAmount->GetValue());
        if (pdeNumber->GetEditText().isEmpty())
            pdeNumber->setLEditText(stored.Text("Number"));
        if (FWasNew) {
            pdeDate->SetDate(QDate::currentDate());
            if (pdcbTaxGroup->Count() == 1)
                pdcbTaxGroup->SetItemIndex(0);
            OfferCheckbooks(*pdcbCheckbook, "GL_CHECKBOOK", "AP");
        }
        ClearChanges(this);
    }

protected:
    bool MayBeSaved() override
    {
        if (pdneAmount->GetValue() <= Decimal(0))
            return Refuse("Please enter a positive amount", pdneAmount);
        if (!ValidDocumentNumber(*pdeNumber))
            return false;
        const QString number = pdeNumber->GetEditText(), checkbook = pdcbCheckbook->GetCDCode();
        return !db1->DoesTableRowExist("CHECKBOOK_NUMBER",
                                       Sql("CheckbookKey = ? AND Kind = 'CHECKS' AND CheckNumber = ? AND IsVoid = 0",
                                           checkbook, number.rightJustified(15, u'0'))) ||
               Refuse(QString("Check number %1 has already been used in checkbook %2.").arg(number, checkbook),
                      pdeNumber);
    }
    bool Save() override
    {
        if (FWasNew)
            FDocumentID =
                db1->Insert(Sql("INSERT AP_PENDING_DOCUMENT (batch_id, document_type) VALUES (?, 'PYM')", FBatchID));
        const Currency amount = -Currency(pdneAmount->GetValue());
        const QDate date = pdeDate->GetDate();
        if (db1->ExecuteDeleteCommand(
                SqlUpdate("AP_PENDING_DOCUMENT",
                          {{"Vendor_ID", pdeVendor->GetEditText()},
                           {"document_date", date},
                           {"Amount", amount},
                           {"on_hold", 0},
                           {"Description", pdeDescription->GetEditText()},
                           {"TAX_GROUP", pdcbTaxGroup->GetCDCode()},
                           {"branch_id", pdcbBranch->GetCDCode()},
                           {"address_id", OrNull(DefaultPaymentAddress(pdeVendor->GetEditText()))},
                           {"due_date", date},
                           {"discount_date", date},
                           {"discount_amount", amount},
                           {"pay_checkbook", pdcbCheckbook->GetCDCode()},
                           {"document_number", pdeNumber->GetEditText()}},
                          Sql("document_id = ?", FDocumentID))))
            return Refuse("This payment is no longer open. Someone has approved or deleted its batch.");
        return true;
    }

private:
    TJexxEditKey *pdeVendor = Own<TJexxEditKey>("pdeVendorID");
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeNumber = Own<TJexxEdit>("pdeDocumentNumber");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDocumentDate");
    TJexNumEdit *pdneAmount = Own<TJexNumEdit>("pdneAmount");
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"), *pdcbBranch = Own<TJexCombo>("pdcbBranch"),
              *pdcbCheckbook = Own<TJexCombo>("pdcbCheckbook");
    QLabel *lblVendor = Own<QLabel>("lblVendor");
    const int FBatchID;
    int FDocumentID = 0;
};
} // namespace

void EnterManualPayment(const QString &batch)
{
    OpenModalInQueue<TfrmVendorPayment>([](auto &) {}, batch);
}
