#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/DebitCreditTotals.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "ledger/batches/Batches.h"
#include "ledger/batches/JournalTransaction.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/FormSettings.h"
#include "screens/register/WindowQueue.h"

namespace
{
TFormSettings LastPlace; // for as long as the program runs

// One journal entry. It may be left out of balance: only what is posted must agree.
class TfrmGLJournal : public TBaseOKCancelForm
{
public:
    TfrmGLJournal(int batch, int journal, bool editable) : FBatch(batch), FJournal(journal), FEditable(editable)
    {
        SetScreenID("GL04");
    }

    void Design() override
    {
        SetCaption(QString("GL Journal Entry %1 in Batch %2").arg(FJournal).arg(FBatch));
        resize(Scaled(1200, this), Scaled(640, this));
        mnuMain->Delete(mnuMain->SaveMenu());
        FNew = mnuMain->Insert(1, "New<br>Transaction", 0, [this] { Enter(true); });
        FEdit =
            mnuMain->Insert(2, FEditable ? "Edit<br>Transaction" : "View<br>Transaction", 0, [this] { Enter(false); });
        FDelete = mnuMain->Insert(3, "Delete<br>Transaction", 0, [this] { Delete(); });
        FNew->SetShortcut(Qt::Key_F4);
        FEdit->SetShortcut(Qt::Key_F3);

        const TNamedRow row = db1->Row(Sql("SELECT Description, Type, transaction_date, reversing_date "
                                           "FROM GL_PENDING_JOURNAL WHERE journal_id = ?",
                                           FJournal));
        Page page(Content());
        page.Add(pdeDescription, "Description").Length(100).Width(420).Required().Initial(row.Text("Description"));
        page.NewBeside<QLabel>("lblIDs", QString("Batch ID:  %1     Journal ID:  %2").arg(FBatch).arg(FJournal));
        page.Add(pdedDate, "Transaction Date").Required().Initial(row.Text("transaction_date"));
        page.Beside(pdedReversing, "Reversing Date").ReadOnly().Initial(row.Text("reversing_date"));
        page.Beside(pdcbType, "Journal Type").Codes("GL_JOURNAL_TYPE").ReadOnly();
        page.Add(pdneDebitTotal, "Total Journal Entry Debit").Format("$,0.00;($,0.00)").Length(14).ReadOnly();
        page.Beside(pdneCreditTotal, "Total Journal Entry Credit").Format("$,0.00;($,0.00)").Length(14).ReadOnly();
        page.NewBeside<QLabel>("lblCaption", "Difference:");
        page.Beside(lblDifference);
        page.Add(gridTransactions);
        pdedDate->SetIsReadOnly(!FEditable);
        FType = row.Text("Type").isEmpty() ? "S" : row.Text("Type");
        gridTransactions->SetJexSQLProcedure("GRID_GL_PENDING_TRANSACTION");
        gridTransactions->SetJexSQLParameters(Sql("?", FJournal));
        gridTransactions->OnDblClick = [this] { mnuMain->Click(FEdit); };
        SetActiveControl(gridTransactions);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        GetFormSettings(*this, LastPlace);
        FEditable = FEditable && HereIAm1->MaySave();
        pdcbType->SelectCode(FType);
        Refresh();
    }
    void FormClose(TCloseAction &action) override
    {
        SaveFormSettings(*this, LastPlace);
        if (!HereIAm1->MaySave())
            return TBaseOKCancelForm::FormClose(action);
        if (MissingRequired(this)) {
            action = TCloseAction::None;
            return;
        }
        const QDate date = pdedDate->GetDate(), reversing = pdedReversing->GetDate();
        const QString description = pdeDescription->GetEditText();
        const QDate back = reversing.isNull() ? date : reversing;
        db1->ExecuteCommand(Sql("IF EXISTS (SELECT * FROM GL_PENDING_JOURNAL "
                                "WHERE journal_id = ? AND (ISNULL(Description, '') <> ? "
                                "OR ISNULL(transaction_date, '') <> ? OR ISNULL(reversing_date, '') <> ?)) "
                                "UPDATE GL_PENDING_JOURNAL SET Description = ?, transaction_date = ?, "
                                "reversing_date = ? WHERE journal_id = ?",
                                FJournal, description, date, back, description, date, back, FJournal));
        TBaseOKCancelForm::FormClose(action);
    }

private:
    int TransactionID() const
    {
        return gridTransactions->GetRow() > 0 ? gridTransactions->CellText("Transaction ID").toInt() : 0;
    }
    void Refresh()
    {
        gridTransactions->RefreshSQL();
        CalcDebitCreditTotals(*gridTransactions, *pdneDebitTotal, *pdneCreditTotal, *lblDifference);
        const int count = gridTransactions->GetRowCount();
        StatusBar1->SetText(
            QString(" %1 %2 ").arg(FormatNumber("0,", count), count == 1 ? "Transaction" : "Transactions"));
        FNew->SetEnabled(FEditable);
        FEdit->SetEnabled(count > 0);
        FDelete->SetEnabled(FEditable && count > 0 && HereIAm1->MayDelete());
    }
    // Most transactions of a batch belong to one department: a new one begins with it.
    QString DefaultDepartment() const
    {
        return db1->ExecuteCommand(
            Sql("SELECT TOP 1 dbo.fmt_department(T.Department) FROM GL_PENDING_TRANSACTION T "
                "JOIN GL_PENDING_JOURNAL J ON J.journal_id = T.journal_id WHERE J.batch_id = ? GROUP BY T.Department "
                "ORDER BY COUNT(*) DESC, T.Department",
                FBatch));
    }
    void Enter(bool isNew)
    {
        if (isNew || TransactionID())
            OpenModalInQueue<TfrmGLJournalTransaction>([](auto &) {}, *gridTransactions, FJournal, FEditable, isNew,
                                                       isNew ? DefaultDepartment() : QString());
        Refresh();
    }
    void Delete()
    {
        const int transaction = TransactionID();
        if (!transaction || !Confirmed(QString("Delete transaction %1?").arg(transaction), mbNo))
            return;
        db1->ExecuteDeleteCommand(Sql("DELETE FROM GL_PENDING_TRANSACTION WHERE transaction_id = ?", transaction));
        Refresh();
    }

    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexxDate *pdedDate = Own<TJexxDate>("pdedDate"), *pdedReversing = Own<TJexxDate>("pdedReversing");
    TJexCombo *pdcbType = Own<TJexCombo>("pdcbType");
    TJexNumEdit *pdneDebitTotal = Own<TJexNumEdit>("pdneDebitTotal"),
                *pdneCreditTotal = Own<TJexNumEdit>("pdneCreditTotal");
    QLabel *lblDifference = Own<QLabel>("lblDifference");
    TJexGridSQL *gridTransactions = Own<TJexGridSQL>("gridTransactions");
    TMenuItem *FNew, *FEdit, *FDelete;
    int FBatch, FJournal;
    bool FEditable;
    QString FType;
};
} // namespace

void ShowGLJournal(int batch, int journal, bool editable)
{
    OpenModalInQueue<TfrmGLJournal>([](auto &) {}, batch, journal, editable);
}
