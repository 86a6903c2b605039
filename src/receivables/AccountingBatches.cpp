#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BatchTypes.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/user/User.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "receivables/FinanceCharges.h"
#include "receivables/InvoiceBuild.h"
#include "receivables/PendingBatch.h"
#include "receivables/receivables.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SaveOnEnter.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

// What the Payroll and Accounting Manager does with batches of receivables and payables.

namespace
{
// A new batch, or another description of an open one.
class TfrmBatchMaster : public TBaseOKCancelForm
{
public:
    explicit TfrmBatchMaster(bool payables, const QString &batch)
    {
        SetScreenID("BT02");
        FPayablesMode = payables;
        FBatchID = batch;
    }
    QString FBatchID, FTypeCode; // of the batch that was added or changed
    bool FLoadNextScreen = false;
    QString FVouchers; // the description of a new batch that can hold nothing else

    void Design() override
    {
        Page page(Content(), "Batch");
        page.Add(pdeBatch, "Batch ID", "BatchKey").Length(8).ReadOnly().NotSaved();
        page.Add(lblChoose, "Please choose the type and enter a description for this batch.");
        page.Add(pdcbType, "Type", "Type")
            .Codes(FPayablesMode ? "BATCH_TYPE AP" : "BATCH_TYPE AR", ioDescription)
            .Required();
        page.Add(pdeComment, "Description", "Comment").Length(256).Width(420).Required();
        SaveOnEnter(*pdeComment, *mnuMain);
    }
    void FormShow() override // the lists are filled by now
    {
        TBaseOKCancelForm::FormShow();
        FWasNew =
            GetFields("SELECT BatchKey, Type, Comment FROM Batch WHERE BATCHKEY = " + QString::number(FBatchID.toInt()),
                      {}, this);
        FBatchID = FWasNew ? QString() : pdeBatch->GetEditText();
        SetVisible(pdeBatch, !FWasNew);
        SetVisible(lblChoose, FWasNew);
        SetEnabled(pdcbType, FWasNew);
        SetTitle(FWasNew ? "Add New Batch" : "Update Batch - " + FBatchID);
        SetControlFocus(FWasNew ? static_cast<QWidget *>(pdcbType) : pdeComment);
        if (FVouchers.isEmpty())
            return;
        pdcbType->SelectCode(APBatchTypeStrings[btAPInvoice]);
        SetEnabled(pdcbType, false);
        pdeComment->SetEditText(FVouchers);
        pdeComment->SetFocus();
    }

protected:
    bool MayBeSaved() override
    {
        FTypeCode = Unquoted(pdcbType->GetSQLText()); // the list shows descriptions
        return !FWasNew || BatchTypeCodeToBatchType(FTypeCode) != btFinanceCharge ||
               !db1->DoesTableRowExist("Batch", "Type = 'AR-FINANCECHG' AND Status = 'O'") ||
               Refuse(
                   "Only one Finance Charge batch may be open at a time. \nPlease approve or reject that batch before creating another one.",
                   pdcbType);
    }
    bool Save() override
    {
        const QString comment = pdeComment->GetEditText();
        if (FWasNew)
            FBatchID = db1->ExecuteCommand(Sql("EXECUTE BATCH_ADD ?, ?", FTypeCode, comment));
        else
            db1->ExecuteCommand(Sql("UPDATE Batch SET Comment = ? WHERE BATCHKEY = ?", comment, FBatchID.toInt()));
        FLoadNextScreen = FWasNew;
        return true;
    }

private:
    TJexxEdit *pdeBatch = Own<TJexxEdit>("pdeBatch"), *pdeComment = Own<TJexxEdit>("pdeComment");
    TJexCombo *pdcbType = Own<TJexCombo>("pdcbType");
    QLabel *lblChoose = Own<QLabel>("lblChoose");
    bool FPayablesMode = false;
};

// Work on a batch that nobody else may touch meanwhile.
template <class Work> void WithBatch(const QString &batch, Work work)
{
    const RecordLock lock(*db1, "Batch", batch);
    work();
}

void EditReceivables(const QString &batch, TEnumBatchType type)
{
    WithBatch(batch, [&] {
        if (type == btFinanceCharge)
            CalculateFinanceCharges(batch);
        else if (type < btInvoiceBuild)
            ShowPendingBatch(type, btAPUnknown, batch);
    });
}

void EditBatch(const TOpenRequest &request)
{
    const QString type = request.More.value(0);
    if (request.Context == u"GL")
        OpenScreen(TLoader::EditLedgerBatch, request);
    else if (request.Context != u"AP")
        EditReceivables(request.Key, BatchTypeCodeToBatchType(type));
    else if (const auto payable = BatchTypeCodeToAPBatchType(type);
             payable <= btAPCreditMemo ||
             (payable == btAPPayComputer &&
              db1->DoesTableRowExist("AP_PENDING_DOCUMENT", Sql("batch_id = ?", request.Key.toInt()))))
        WithBatch(request.Key, [&] { ShowPendingBatch(btUnknown, payable, request.Key); });
    else
        WithBatch(request.Key, [&] { OpenScreen(TLoader::EditPaymentBatch, request); });
}

// Customers are billed with a permission of the user's own; for vendors the security group decides.
bool MayWorkOn(bool payables)
{
    return payables || HasPermission(&TUser::IsBillingEdit);
}

// The context: NEW or EDIT, with AP behind it for payables.
void LoadBatchMaster(const TOpenRequest &request)
{
    const bool payables = request.Context.endsWith("AP");
    if (!MayWorkOn(payables) || g_wq.NewWindow() < 0)
        return;
    const auto screen = MakeDialog<TfrmBatchMaster>(payables, request.Context.startsWith("NEW") ? "-1" : request.Key);
    if (screen->ShowModal() == mrOk && screen->FLoadNextScreen)
        EditBatch({.Key = screen->FBatchID, .Context = payables ? "AP" : "AR", .More = {screen->FTypeCode}});
}

} // namespace

QString NewVoucherBatch(const QString &description)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto screen = MakeDialog<TfrmBatchMaster>(true, "-1");
    screen->FVouchers = description;
    return screen->ShowModal() == mrOk ? screen->FBatchID : QString();
}

namespace
{
void ApproveBatch(const TOpenRequest &request)
{
    const bool payables = request.Context == u"AP";
    const TEnumBatchType type = payables ? btUnknown : BatchTypeCodeToBatchType(request.More.value(0));
    const int batch = request.Key.toInt();
    if (!MayWorkOn(payables) || (!payables && type >= btInvoiceBuild))
        return;
    bool lockbox = false;
    WithBatch(request.Key, [&] {
        const WaitCursor wait;
        Transaction transaction(*db1);
        request.ExpectAsShown();
        db1->ExecuteCommand(payables ? Sql("EXECUTE AP_BATCH_APPROVE ?", batch)
                                     : Sql("EXECUTE ? ?", SqlName(BatchApprovalStoredProcs[type]), batch));
        lockbox = !payables &&
                  db1->ConfigSysReadString(Setting::LockboxFileFormat).compare(u"HARRIS", Qt::CaseInsensitive) == 0 &&
                  db1->DoesTableRowExist("AR_PAYMENT", Sql("BATCH_ID = ? AND type = 'D'", batch));
        if (lockbox)
            db1->ExecuteCommand(Sql("EXECUTE AR_LOCKBOX_DEPOSIT_AND_POST ?", batch));
        transaction.Commit();
    });
    if (lockbox)
        return;
    ExecuteGLBatchPrepare({}, {}, request.Key, payables ? btAPtoGL : btARtoGL);
    if (payables) // payments that were made by hand
        ExecuteGLBatchPrepare({}, {}, request.Key, btCMtoGL);
}

void DeleteBatch(const TOpenRequest &request)
{
    if (request.Context == u"GL") {
        OpenScreen(TLoader::DeleteLedgerBatch, request);
        return;
    }
    if (!MayWorkOn(request.Context == u"AP"))
        return;
    const int batch = request.Key.toInt();
    WithBatch(request.Key, [&] {
        request.ExpectAsShown();
        const QString comment = db1->ExecuteCommand(Sql("SELECT Comment FROM Batch WHERE BATCHKEY = ?", batch));
        if (!Confirmed(QString("Delete batch %1 [%2] ?").arg(request.Key, comment), mbNo))
            return;
        Transaction transaction(*db1);
        if (request.Context != u"AP" && BatchTypeCodeToBatchType(request.More.value(0)) == btInvoiceBuild) {
            db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_REJECT ?", batch));
            db1->ExecuteCommand(Sql("DELETE FROM Batch WHERE BATCHKEY = ?", batch));
        } else {
            db1->ExecuteCommand(
                Sql("EXECUTE ? ?", SqlName(request.Context == u"AP" ? "AP_BATCH_DELETE" : "AR_BATCH_DELETE"), batch));
        }
        transaction.Commit();
    });
}

void ResetInvoices(const TOpenRequest &)
{
    const WaitCursor wait;
    Transaction transaction(*db1);
    const QString message = db1->ExecuteCommand("EXECUTE AR_RESET_INVOICE_CALCULATIONS");
    transaction.Commit();
    ShowMessageBox({.Text = message});
}

const ScreenEntered Master{{.Loader = TLoader::LoadBatchMasterForm,
                            .ScreenID = "BT02",
                            .Open = LoadBatchMaster,
                            .Sample = {.Context = "NEW", .Modal = true}}};
const ScreenEntered Edit{
    {.Loader = TLoader::EditAccountingBatch, .ScreenID = "EX04", .Open = EditBatch, .IsCommand = true}};
const ScreenEntered Approve{{.Loader = TLoader::ApproveAccountingBatch,
                             .ScreenID = "EX04",
                             .Open = ApproveBatch,
                             .Level = stReadWriteChange,
                             .IsCommand = true}};
const ScreenEntered Delete{{.Loader = TLoader::DeleteAccountingBatch,
                            .ScreenID = "EX04",
                            .Open = DeleteBatch,
                            .Level = stReadWriteChangeDelete,
                            .IsCommand = true}};
const ScreenEntered Reset{{.Loader = TLoader::ResetInvoiceCalculations,
                           .ScreenID = "ResetInvoiceCalculations",
                           .Open = ResetInvoices,
                           .Level = stReadWriteChange,
                           .IsCommand = true}};
// Only with timecards that are checked out.
const ScreenEntered Build{{.Loader = TLoader::LoadInvoiceBuild,
                           .ScreenID = "EX01",
                           .Open = [](const TOpenRequest &) { BuildInvoices(); },
                           .Needs = {&TUser::IsBillingEdit},
                           .IsCommand = true}};
} // namespace
