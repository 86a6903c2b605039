// "Brevane Tax Table": the brackets of a tax for one filing status. A bracket begins where the one before it ends.
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "payroll/setup/Setup.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
enum { Over, Until, Base, Percent, ExcessOver, ColumnCount };
constexpr const char *Headings[ColumnCount] = {"Over", "But Not Over", "Base Amount", "Percent", "Of Excess Over"};
constexpr char LimitTooLow[] = "This amount must be higher than the But Not Over in the previous column.";

class TfrmBrevaneTaxTable : public TBaseOKCancelForm
{
public:
    TfrmBrevaneTaxTable(const QString &tax, const QString &status, const QString &table, const QString &title)
        : FTaxCode(tax), FStatus(status), FTable(table), FHeading(title)
    {
        SetScreenID("EX08");
        SetTitle("Brevane Tax Table");
        CheckForChanges();
    }
    void Design() override;
    void FormShow() override;
    bool ChangesMade() override
    {
        gridBrackets->EndEdit();
        return Texts() != FLoaded;
    }

    TStringGrid *gridBrackets = Own<TStringGrid>("gridBrackets");

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override { TellOpenScreens(GetScreenID(), FTaxCode); }

private:
    Decimal Number(int column, int row) const
    {
        return Decimal::FromText(gridBrackets->Cell(column, row).remove(u',')).value_or(0);
    }
    void SetNumber(int column, int row, Decimal number)
    {
        gridBrackets->SetCell(column, row, FormatNumber(column == Percent ? ",0.000" : ",0.00", number));
    }
    void AddEmptyRow();
    void FollowLimit();
    bool IsUsed(int row) const;
    QString Texts() const;
    const QString FTaxCode, FStatus, FTable, FHeading;
    QString FLoaded;
    int FTypedLimit = 0; // the row of a limit that the next one doesn't follow yet
};

void TfrmBrevaneTaxTable::Design()
{
    resize(Scaled(680, this), Scaled(480, this));
    Page page(Content());
    page.New<QLabel>("lblHeading", FHeading);
    page.Add(gridBrackets);
    gridBrackets->SetColCount(ColumnCount);
    gridBrackets->SetRowCount(1);
    gridBrackets->SetRowSelect(false);
    gridBrackets->SetEnterMovesDown(false);
    for (int column = 0; column < ColumnCount; ++column) {
        gridBrackets->SetCell(column, 0, Headings[column]);
        gridBrackets->SetColWidth(column, Scaled(100, this));
        gridBrackets->SetColAlignment(column, Qt::AlignRight);
        gridBrackets->SetColEditable(column, column != Over);
    }
    gridBrackets->OnEdited = [this](int column, int row, QString &text) {
        const auto read = ReadNumber(text);
        if (!read) {
            ShowMessageBox({.Text = QString("\"%1\" is not a number.").arg(text), .Type = TMsgType::Error});
            text = gridBrackets->Cell(column, row);
            return;
        }
        Decimal number = *read;
        if (column == Until && row > 1 && number > Decimal(0) && number < Number(Until, row - 1)) {
            ShowMessageBox({.Text = LimitTooLow, .Type = TMsgType::Error});
            number = 0;
        }
        text = FormatNumber(column == Percent ? ",0.000" : ",0.00", number);
        if (column == Until) {
            FTypedLimit = row;
            Later(this, [this] { FollowLimit(); }); // when the cell has it
        }
    };
}

void TfrmBrevaneTaxTable::FormShow()
{
    TBaseOKCancelForm::FormShow();
    ReadShown(Sql("SELECT (SELECT BracketAmount, BaseAmount, ExcessPercent, ExcessAmount FROM PR_DEDUCTION_TABLE "
                  "WHERE DeductionKey = ? AND FilingStatus = ? AND TableType = ? ORDER BY BracketAmount "
                  "FOR XML PATH) AS [Tax Table]",
                  FTaxCode, FStatus, FTable));
    for (const TNamedRow &row : db1->Rows(Sql("EXECUTE GRID_TAXTABLE '1', ?, ?, ?", FTaxCode, FTable, FStatus))) {
        AddEmptyRow();
        for (int column = 0; column < ColumnCount; ++column)
            SetNumber(column, gridBrackets->RowCount() - 1, row.Exact(Headings[column]));
    }
    AddEmptyRow();
    FLoaded = Texts();
    gridBrackets->SetRowCol(1, Until);
    gridBrackets->setFocus();
}

void TfrmBrevaneTaxTable::AddEmptyRow()
{
    gridBrackets->AddRow({"0.00", "0.00", "0.00", "0.000", "0.00"});
}

// The next bracket begins here; there is always an empty one to go on with.
void TfrmBrevaneTaxTable::FollowLimit()
{
    const int row = std::exchange(FTypedLimit, 0);
    if (!row)
        return;
    if (row + 1 >= gridBrackets->RowCount())
        AddEmptyRow();
    for (int column : {int(Over), int(ExcessOver)})
        SetNumber(column, row + 1, Number(Until, row));
    if (Number(Until, row) > Decimal(0) && row + 2 >= gridBrackets->RowCount())
        AddEmptyRow();
}

QString TfrmBrevaneTaxTable::Texts() const
{
    QString texts;
    for (int row = 1; row < gridBrackets->RowCount(); ++row)
        for (int column = 0; column < ColumnCount; ++column)
            texts += gridBrackets->Cell(column, row) + '\t';
    return texts;
}

// A bracket goes with the limit that it began at. The first one may have no limits at all: a flat rate.
bool TfrmBrevaneTaxTable::IsUsed(int row) const
{
    const auto has = [&](int column) { return !Number(column, row).IsZero(); };
    return has(Over) || has(Until) || (row == 1 && (has(Base) || has(Percent)));
}

// A limit may have been raised above the next one, or taken away from between two.
bool TfrmBrevaneTaxTable::MayBeSaved()
{
    gridBrackets->EndEdit();
    FollowLimit();
    for (int row = 2; row < gridBrackets->RowCount(); ++row)
        if (IsUsed(row) && Number(Over, row) < Number(Over, row - 1)) {
            gridBrackets->SetRowCol(row - 1, Until);
            return Refuse(LimitTooLow, gridBrackets);
        }
    return true;
}

bool TfrmBrevaneTaxTable::Save()
{
    db1->ExecuteCommand(
        Sql("DELETE FROM PR_DEDUCTION_TABLE WHERE DeductionKey = ? AND FilingStatus = ? AND TableType = ?", FTaxCode,
            FStatus, FTable));
    for (int row = 1; row < gridBrackets->RowCount(); ++row)
        if (IsUsed(row))
            db1->ExecuteCommand(SqlInsert("PR_DEDUCTION_TABLE", {{"DeductionKey", FTaxCode},
                                                                 {"TableType", FTable},
                                                                 {"FilingStatus", FStatus},
                                                                 {"BracketAmount", Number(Over, row)},
                                                                 {"BaseAmount", Number(Base, row)},
                                                                 {"ExcessPercent", Number(Percent, row)},
                                                                 {"ExcessAmount", Number(ExcessOver, row)}}));
    return true;
}
} // namespace

void LoadTaxTableForm(const QString &tax, const QString &taxDescription, const QString &status, const QString &table,
                      const QString &statusDescription)
{
    OpenModalInQueue<TfrmBrevaneTaxTable>([](auto &) {}, tax, status, table,
                                          QString("Tax Code  %1  %2\nFiling Status  %3  %4\nTable Type  %5")
                                              .arg(tax, taxDescription, status, statusDescription, table));
}
