#include "receivables/PendingBatch.h"

#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Money.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "receivables/Invoices.h"
#include "receivables/Lockbox.h"
#include "receivables/Memo.h"
#include "receivables/Payment.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
QString LockboxFormat()
{
    return db1->ConfigSysReadString(Setting::LockboxFileFormat).toUpper();
}

class TfrmARPaymentPreview : public TBaseOKCancelForm
{
public:
    explicit TfrmARPaymentPreview(TEnumAPBatchType payableType, TEnumBatchType type, const QString &batch)
    {
        SetScreenID("PY01");
        FAPBatchType = payableType;
        FBatchType = type;
        FBatchID = batch;
    }

    void Design() override
    {
        SetCaption(QString(IsPayable() ? APBatchTypeLabels[FAPBatchType] : BatchTypeLabels[FBatchType]) + " Batch");
        resize(Scaled(1200, this), Scaled(600, this));
        mnuMain->Delete(mnuMain->SaveMenu());
        FPreview = mnuMain->Insert(1, "Preview Report", 0, [this] { Print(); });
        FAdd = mnuMain->Insert(2, "Add Document", 0, [this] { Edit({}); });
        FEdit = mnuMain->Insert(3, "Edit Document", 0, [this] { Edit(Document()); });
        FDelete = mnuMain->Insert(4, "Delete Document", 0, [this] { Delete(); });
        FAdd->SetShortcut(Qt::Key_F4);
        FEdit->SetShortcut(Qt::Key_F3);
        FLockbox = mnuMain->Insert(5, "Lockbox Import", 0, [this] {
            ImportLockbox(FBatchID);
            Refresh();
        });
        FLockbox->SetVisible(FBatchType == btPayment && LockboxFormat() == u"STANDARD");
        mnuMain->Insert(6, "Refresh", 0, [this] { Refresh(); });

        Page page(Content());
        page.New<QLabel>("lblBatch", QString("Batch %1   %2").arg(FBatchID, Comment()));
        page.Add(pdcbPrinter, "Print Report To").NotSaved();
        FPreview->SetVisible(HasReport());
        SetVisible(pdcbPrinter, HasReport());
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure(IsPayable()                     ? "AP_GRID_BATCH_DOCUMENTS"
                                        : FBatchType == btPayment       ? "GRID_AR_PAYMENT_PREVIEW"
                                        : FBatchType == btUnappliedCash ? "GRID_AR_UNAPPLIED_PREVIEW"
                                                                        : "GRID_AR_CREDITDEBITMEMO_PREVIEW");
        viewGridSQL->SetJexSQLParameters(IsPayable() || FBatchType == btPayment || FBatchType == btUnappliedCash
                                             ? Sql("?", FBatchID.toInt())
                                             : Sql("?, ?", FBatchID.toInt(), BatchTypeStrings[FBatchType]));
        viewGridSQL->OnClick = [this] { EnableDisable(); };
        viewGridSQL->OnDblClick = [this] { mnuMain->Click(FEdit); };
        SetActiveControl(viewGridSQL);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FillPrinterCombo(*pdcbPrinter);
        Refresh();
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (shift == Qt::NoModifier && IsEnter(key))
            key = Qt::Key_F4;
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
    void FormClose(TCloseAction &action) override
    {
        if (FAPBatchType == btAPPayComputer)
            UpdateAmountInComment();
        TBaseOKCancelForm::FormClose(action);
    }

private:
    bool IsPayable() const { return FBatchType == btUnknown; }
    bool HasReport() const { return !IsPayable() && FBatchType != btUnappliedCash; }
    QString Document() const { return viewGridSQL->CellText("Document ID"); }
    QString Comment() const
    {
        return db1->ExecuteCommand(Sql("SELECT Comment FROM Batch WHERE BATCHKEY = ?", FBatchID.toInt()));
    }

    void Refresh()
    {
        if (!db1->DoesTableRowExist(
                "Batch", Sql("BATCHKEY = ? AND Type = ? AND Status = 'O'", FBatchID.toInt(),
                             IsPayable() ? APBatchTypeStrings[FAPBatchType] : BatchTypeStrings[FBatchType]))) {
            ShowMessageBox({.Text = "This batch doesn't exist or is closed.  Please enter a different batch ID.",
                            .Type = TMsgType::Error});
            FClosed = true;
        }
        viewGridSQL->RefreshSQL();
        const int count = viewGridSQL->GetRowCount();
        StatusBar1->SetText(QString("%L1 %2 in this batch").arg(count).arg(count == 1 ? "document" : "documents"));
        EnableDisable();
    }
    void EnableDisable()
    {
        const bool any = viewGridSQL->GetRowCount() > 0,
                   may = (IsPayable() || User.IsBillingEdit) && HereIAm1->MaySave() && !FClosed,
                   byHand = FAPBatchType != btAPPayComputer;
        FAdd->SetEnabled(may && byHand);
        FEdit->SetEnabled(may && byHand && any);
        FDelete->SetEnabled(may && any && HereIAm1->MayDelete());
        FPreview->SetEnabled(any);
        FLockbox->SetEnabled(FAdd->Enabled() && !any);
        SetEnabled(pdcbPrinter, any);
    }

    void Edit(const QString &document)
    {
        const QDate date = QDate::fromString(
            viewGridSQL->GetRowCount() > 0 && !IsPayable() ? viewGridSQL->CellText("Document Date") : QString(),
            "M/d/yyyy");
        if (FBatchType == btPayment || FBatchType == btUnappliedCash)
            EnterPayments({FBatchID, Comment(), document, date, FBatchType == btUnappliedCash});
        else if (!IsPayable())
            EnterMemos(FBatchType, document, FBatchID);
        else
            OpenScreen(TLoader::LoadVoucher,
                       {.Key = document, .Context = FBatchID, .More = {QString::number(FAPBatchType)}, .Modal = true});
        Refresh();
    }

    void Delete()
    {
        const QString document = Document();
        if (document.isEmpty() || !Confirmed("Delete this entry for document " + document + " ?", mbNo))
            return;
        const auto remove = [](const char *table, const char *column, const QString &key) {
            db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE ? = ?", SqlName(table), SqlName(column), key));
        };
        Transaction transaction(*db1);
        if (FBatchType == btPayment) {
            remove("AR_PENDING_PAYMENT_APPLY", "document_id", document);
            remove("AR_PENDING_PAYMENT", "document_id", document);
            if (LockboxFormat() == u"HARRIS") {
                remove("IMPORT_LOCKBOX", "document_id", document);
                remove("IMPORT_LOCKBOX", "APPLIED_DOCUMENT_ID", document);
            }
        } else if (FBatchType == btUnappliedCash) {
            const QString apply = viewGridSQL->CellText("Apply ID");
            remove("AR_PENDING_APPLY_DETAIL", "apply_id", apply);
            remove("AR_PENDING_APPLY", "apply_id", apply);
        } else if (IsPayable()) {
            if (FAPBatchType == btAPPayComputer)
                remove("AP_PENDING_APPLY", "document_id", document);
            remove("AP_PENDING_DOCUMENT_DETAIL", "document_id", document);
            remove("AP_PENDING_DOCUMENT", "document_id", document);
        } else {
            const bool credit = FBatchType == btCreditMemo;
            remove(credit ? "AR_PENDING_CREDIT_MEMO_DETAIL" : "AR_PENDING_DEBIT_MEMO_DETAIL", "document_id", document);
            remove(credit ? "AR_PENDING_CREDIT_MEMO" : "AR_PENDING_DEBIT_MEMO", "document_id", document);
        }
        transaction.Commit();
        Refresh();
    }

    void Print()
    {
        if (FBatchType != btPayment)
            return ShowMemo(Document(), pdcbPrinter->GetEditText());
        TJexReport report(LockboxFormat() == u"HARRIS" ? "EXPDA049.RPT" : "EXP049.RPT", BatchTypeLabels[FBatchType]);
        report.FCurrentPrinter = pdcbPrinter->GetEditText();
        report.SetParams(0, FBatchID);
        try {
            report.PrintToWindow();
        } catch (const Exception &error) {
            TellWhyNoReport(report.ReportName, error);
        }
    }

    // "Checks $1,000.00 - week 12" tells the sum of what is left.
    void UpdateAmountInComment()
    {
        QString comment = Comment();
        const qsizetype amount = comment.indexOf(u'$'), dash = comment.indexOf(u'-');
        if (amount < 0 || dash < amount)
            return;
        comment.replace(amount, dash - amount + 1, '$' + JexFormatCurr(-viewGridSQL->ColumnSum("Amount")) + " -");
        db1->ExecuteCommand(Sql("UPDATE Batch SET Comment = ? WHERE BATCHKEY = ?", comment, FBatchID.toInt()));
    }

    TJexCombo *pdcbPrinter = Own<TJexCombo>("pdcbPrinter");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TMenuItem *FPreview, *FAdd, *FEdit, *FDelete, *FLockbox;
    TEnumAPBatchType FAPBatchType = btAPUnknown;
    TEnumBatchType FBatchType = btUnknown;
    QString FBatchID;
    bool FClosed = false;
};
} // namespace

void ShowPendingBatch(TEnumBatchType type, TEnumAPBatchType payableType, const QString &batch)
{
    OpenModalInQueue<TfrmARPaymentPreview>([](auto &) {}, payableType, type, batch);
}
