#include "screens/shared/AppliedAmounts.h"

#include "controls/fields/JexNumEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "platform/forms/MessageBox.h"

#include <QKeyEvent>

void TAppliedAmountList::ReadFromARPendingTables(const QString &document, TJexDatabase &database, int unappliedBatch)
{
    for (const TNamedRow &row : database.Rows(
             unappliedBatch
                 ? Sql("SELECT D.applied_document_id, D.Amount FROM AR_PENDING_APPLY_DETAIL D "
                       "JOIN AR_PENDING_APPLY A ON A.apply_id = D.apply_id WHERE A.document_id = ? AND A.batch_id = ?",
                       document, unappliedBatch)
                 : Sql("SELECT applied_document_id, Amount FROM AR_PENDING_PAYMENT_APPLY WHERE document_id = ?",
                       document)))
        AddOrUpdate(row.Text("applied_document_id"), row.Money("Amount"));
}

void TAppliedAmountList::AddOrUpdate(const QString &document, Currency amount)
{
    const auto known = std::ranges::find(FAmounts, document, &TAppliedAmount::DocumentID);
    if (known == FAmounts.end())
        FAmounts.push_back({document, amount});
    else
        known->Amount = amount;
}

static void Show(TJexGridSQL &grid, Currency amount, int row)
{
    grid.SetCellText("Applied", JexFormatCurr(amount), row);
    grid.SetCellText("Balance", JexFormatCurr(grid.CellCurrency("OriginalBalance", row) - amount), row);
}

void TAppliedAmountList::Apply(TJexGridSQL &grid, Currency amount, int row)
{
    AddOrUpdate(grid.CellText("Document ID", row), amount);
    Show(grid, amount, row);
}

int TAppliedAmountList::ReadAppliedAmounts(TJexGridSQL &grid) const
{
    int missing = int(FAmounts.size());
    for (int row = 1; row <= grid.GetRowCount(); ++row) {
        const auto known = std::ranges::find(FAmounts, grid.CellText("Document ID", row), &TAppliedAmount::DocumentID);
        Show(grid, known == FAmounts.end() ? Currency() : known->Amount, row);
        missing -= known != FAmounts.end();
    }
    return missing;
}

bool TAppliedAmountList::ValidAmountToApply(const TJexGridSQL &grid, TJexNumEdit &amount)
{
    const Currency value(amount.GetValue()), applied = grid.CellCurrency("Applied");
    const char *refusal = nullptr;
    if (value < Currency()) {
        refusal = "The amount to apply must be zero or positive";
        amount.SetValue(0);
    } else if (value > grid.CellCurrency("Balance") + applied) {
        refusal = "This value is more than the remaining balance on the document";
        amount.SetValue(applied);
    }
    if (!refusal)
        return true;
    ShowMessageBox({.Text = refusal, .Type = TMsgType::Error});
    SetControlFocus(&amount);
    return false;
}

void StepThroughDocuments(TJexGridSQL &grid, int by)
{
    const int count = grid.GetRowCount(), row = grid.GetRow() + by;
    if (count > 0)
        grid.SetRow(row < 1 ? count : row > count ? 1 : row);
}

void StepByArrows(TJexGridSQL &grid, QKeyEvent &key)
{
    if (key.key() != Qt::Key_Up && key.key() != Qt::Key_Down)
        return;
    StepThroughDocuments(grid, key.key() == Qt::Key_Up ? -1 : 1);
    key.accept();
}
