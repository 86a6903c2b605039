// "Directed Add": which screens follow each other when a new employee is entered.
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BForm.h"
#include "screens/register/ScreenSequence.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr int EmployeeContext = 1;
enum { FixedColumn, ScreenColumn, DescriptionColumn };

class TfrmDirectedAdd : public TBForm
{
public:
    void Design() override;
    void FormShow() override
    {
        TBForm::FormShow();
        pdcbProcess->SetItemIndex(0);
        Load();
    }
    void FormClose(TCloseAction &action) override
    {
        if (!FModifying)
            return TBForm::FormClose(action);
        Load(); // Escape takes the moves back first
        action = TCloseAction::None;
    }

private:
    void Load();
    void ShowMode();
    void MoveOver(TStringGrid *from, TStringGrid *to);
    void MoveBy(int step);
    void Save();
    bool MayMove(int row) const
    {
        return row > 0 && row < gridIncluded->RowCount() && gridIncluded->Cell(FixedColumn, row).trimmed().isEmpty();
    }
    TJexCombo *pdcbProcess = Own<TJexCombo>("pdcbProcess");
    TStringGrid *gridIncluded = Own<TStringGrid>("gridIncluded"), *gridExcluded = Own<TStringGrid>("gridExcluded");
    TJexButton *btnModify = Own<TJexButton>("btnModify"), *btnExclude = Own<TJexButton>("btnExclude"),
               *btnInclude = Own<TJexButton>("btnInclude"), *btnUp = Own<TJexButton>("btnUp"),
               *btnDown = Own<TJexButton>("btnDown"), *btnSave = Own<TJexButton>("btnSave"),
               *btnCancel = Own<TJexButton>("btnCancel"), *btnClose = Own<TJexButton>("btnClose");
    bool FModifying = false, FChanged = false;
};

void TfrmDirectedAdd::Design()
{
    SetCaption("Directed Add");
    resize(Scaled(900, this), Scaled(560, this));
    Page page(this);
    page.Add(pdcbProcess, "Process").Items({"Employee"}).NoClear().NotSaved().Width(160);
    Page &left = page.Column(), &right = page.Column();
    for (const auto &[column, title, grid] : {std::tuple(&left, " Included in Directed Add (F=Fixed) ", gridIncluded),
                                              std::tuple(&right, " Not Included in Directed Add ", gridExcluded)}) {
        column->Group(title).Add(grid);
        grid->SetColCount(3);
        grid->SetRowTexts(0, {"F", "Screen", "Description"});
        grid->SetColWidth(FixedColumn, Scaled(24, this));
        grid->SetColWidth(ScreenColumn, Scaled(60, this));
        grid->setMinimumSize(Scaled(380, this), Scaled(360, this));
        grid->OnClick = [this] { ShowMode(); };
    }
    Page &included = left.Row(), &excluded = right.Row();
    included.Add(btnUp, "Move &Up").OnClick([this] { MoveBy(-1); });
    included.Add(btnDown, "Move &Down").OnClick([this] { MoveBy(1); });
    included.Add(btnExclude, "Move &Right").OnClick([this] { MoveOver(gridIncluded, gridExcluded); });
    excluded.Add(btnInclude, "Move &Left").OnClick([this] { MoveOver(gridExcluded, gridIncluded); });
    Page &buttons = page.Buttons();
    buttons.Add(btnModify, "&Modify Directed Add Sequence").OnClick([this] {
        FModifying = true;
        ShowMode();
    });
    buttons.Add(btnSave, "&Save").OnClick([this] { Save(); });
    buttons.Add(btnCancel, "Ca&ncel").OnClick([this] { Load(); });
    buttons.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
}

void TfrmDirectedAdd::Load()
{
    for (TStringGrid *grid : {gridIncluded, gridExcluded}) {
        grid->BeginUpdate();
        grid->SetRowCount(1);
        for (const QStringList &row :
             db1->GetRows(Sql("EXECUTE GRID_LIST_INDIRECTEDADD '4,2', ?, ?", grid == gridIncluded, EmployeeContext)))
            grid->AddRow(row.mid(0, grid->ColCount())); // the place is told by the order
        grid->EndUpdate();
        if (grid->RowCount() > 1)
            grid->SetRow(1);
    }
    FModifying = FChanged = false;
    ShowMode();
}

void TfrmDirectedAdd::ShowMode()
{
    const int row = gridIncluded->Row();
    SetEnabled(btnExclude, FModifying && MayMove(row));
    SetEnabled(btnUp, FModifying && MayMove(row) && MayMove(row - 1));
    SetEnabled(btnDown, FModifying && MayMove(row) && MayMove(row + 1));
    SetEnabled(btnInclude, FModifying && gridExcluded->Row() > 0);
    SetEnabled(pdcbProcess, !FModifying);
    SetEnabled(btnModify, !FModifying);
    SetEnabled(btnSave, FChanged);
    SetEnabled(btnCancel, FModifying);
    SetEnabled(btnClose, !FModifying);
}

void TfrmDirectedAdd::MoveOver(TStringGrid *from, TStringGrid *to)
{
    const int row = from->Row();
    to->SetRow(to->AddRow({{}, from->Cell(ScreenColumn, row), from->Cell(DescriptionColumn, row)}));
    from->DeleteRow(row);
    FChanged = true;
    ShowMode();
}

void TfrmDirectedAdd::MoveBy(int step)
{
    const int row = gridIncluded->Row(), other = row + step;
    for (int column : {ScreenColumn, DescriptionColumn}) {
        const QString text = gridIncluded->Cell(column, row);
        gridIncluded->SetCell(column, row, gridIncluded->Cell(column, other));
        gridIncluded->SetCell(column, other, text);
    }
    gridIncluded->SetRow(other);
    FChanged = true;
    ShowMode();
}

// The fixed screens come first and keep their places.
void TfrmDirectedAdd::Save()
{
    Transaction transaction(*db1);
    db1->ExecuteCommand(
        Sql("UPDATE CFG_ScreenSequence SET Required = 0 WHERE Fixed <> 1 AND ContextID = ?", EmployeeContext));
    int position =
        db1->ExecuteCommand(
               Sql("SELECT MAX(Position) FROM CFG_ScreenSequence WHERE Fixed = 1 AND ContextID = ?", EmployeeContext))
            .toInt();
    for (int row = 1; row < gridIncluded->RowCount(); ++row)
        if (MayMove(row))
            db1->ExecuteCommand(Sql("UPDATE CFG_ScreenSequence SET Required = 1, Position = ? WHERE ScreenID = ?",
                                    ++position, gridIncluded->Cell(ScreenColumn, row)));
    transaction.Commit();
    ScreenInfo.ReadScreenIDs();
    Load();
}
} // namespace

void LoadDirectedAddForm()
{
    OpenModalInQueue<TfrmDirectedAdd>([](auto &) {});
}
