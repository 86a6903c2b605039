#include "screens/dialogs/SortGrid.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Colours.h"
#include "controls/layout/Page.h"
#include "screens/dialogs/GridPreview.h"

#include <QLabel>

namespace
{
constexpr char NotDisplayed[] = " --- not displayed";

QString ItemText(const TGridColumn &column)
{
    return column.FHidden ? column.FCaption + NotDisplayed : column.FCaption;
}

QStringList SortableColumns(TJexGridSQL &grid)
{
    QStringList items;
    for (int i = 1; i < grid.Metrics().GetColumnCount(); ++i) {
        const TGridColumn &column = *grid.Metrics().GetColumn(i);
        if (column.FSortable && !column.FCaption.trimmed().isEmpty() && !items.contains(ItemText(column)))
            items << ItemText(column);
    }
    return items;
}
} // namespace

TfrmSortGrid::TfrmSortGrid(TJexGridSQL &grid) : FJexGridSQL(grid)
{
    SetCaption("Advanced Sort");
    SetScreenID("SORTGRID");
}

void TfrmSortGrid::Design()
{
    static constexpr const char *hints[] = {"First sort field", "Optional second sort field",
                                            "Optional third sort field"};
    const QStringList order = FJexGridSQL.JexSortOrder().split(',');
    Page page(this);
    for (int row = 0; row < Rows; ++row) {
        page.Add(pdcbSort[row], row == 0 ? "Sort By" : "Then By")
            .Width(175)
            .Hint(hints[row])
            .Items(SortableColumns(FJexGridSQL))
            .OnChange([this, row] { ColumnChosen(row); });
        page.Beside(pdrbAscending[row], "Ascending").CaptionRight().InGroup(row);
        page.Beside(pdrbDescending[row], "Descending").CaptionRight().InGroup(row);
        if (row > 0) {
            page.Beside(btnClear[row], "Clear")
                .Hint(row == 1 ? "Sort by the first field only" : "Sort by the first and second fields only")
                .OnClick([this, row] { ClearClicked(row); });
            page.Add(lblError[row]);
            QPalette red = lblError[row]->palette();
            red.setColor(QPalette::WindowText, QColor(BoxColours::Missing));
            lblError[row]->setPalette(red);
        }
        FillRow(row, order.value(row));
    }
    pdcbSort[0]->SetRequired(true);
    if (pdcbSort[0]->GetItemIndex() < 0)
        pdcbSort[0]->SetItemIndex(0);
    page.Gap();
    Page &buttons = page.Buttons();
    buttons.Add(btnOK, "&OK").OnClick([this] { bOKClick(); });
    buttons.Add(btnCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
    btnOK->setDefault(true);
    SetActiveControl(pdcbSort[0]->GetEdt());
}

// A row shows one column of the grid's order: "5 DESC".
void TfrmSortGrid::FillRow(int row, const QString &sortItem)
{
    const TGridColumn *column = FJexGridSQL.Metrics().GetColumn(sortItem.section(' ', 0, 0).toInt());
    const bool descending = sortItem.endsWith(QLatin1String("DESC"), Qt::CaseInsensitive);
    if (column && !sortItem.isEmpty())
        pdcbSort[row]->SelectItem(ItemText(*column));
    pdrbAscending[row]->SetStateWithNoEvent(!descending);
    pdrbDescending[row]->SetStateWithNoEvent(descending);
}

void TfrmSortGrid::FormShow()
{
    TBForm::FormShow();
    EnableDisable();
}

void TfrmSortGrid::ClearRow(int row)
{
    pdcbSort[row]->ClearItemIndex();
    pdrbAscending[row]->SetStateWithNoEvent(true);
    pdrbDescending[row]->SetStateWithNoEvent(false);
}

// A row counts when the one before it does.
void TfrmSortGrid::EnableDisable()
{
    for (int row = 0; row < Rows; ++row) {
        const bool reachable = row == 0 || pdcbSort[row - 1]->GetItemIndex() >= 0;
        if (!reachable)
            ClearRow(row);
        const bool chosen = pdcbSort[row]->GetItemIndex() >= 0;
        pdcbSort[row]->SetEn(reachable);
        pdrbAscending[row]->SetEn(chosen);
        pdrbDescending[row]->SetEn(chosen);
        if (btnClear[row])
            btnClear[row]->setEnabled(chosen);
    }
}

// A column is sorted by once: the later of two rows with the same one is cleared, and says so.
void TfrmSortGrid::ColumnChosen(int row)
{
    for (QLabel *label : lblError)
        if (label)
            label->clear(); // and keeps its place: the dialog stays as it is
    pdrbAscending[row]->SetStateWithNoEvent(true);
    pdrbDescending[row]->SetStateWithNoEvent(false);
    const QString text = pdcbSort[row]->GetEditText();
    for (int other = 0; other < Rows; ++other)
        if (other != row && !text.isEmpty() && pdcbSort[other]->GetEditText() == text) {
            const int later = qMax(row, other);
            ClearRow(later);
            lblError[later]->setText("\"" + text + "\" is already being used");
            break;
        }
    EnableDisable();
}

void TfrmSortGrid::ClearClicked(int row)
{
    for (int later = row; later < Rows; ++later)
        ClearRow(later);
    EnableDisable();
    pdcbSort[row]->GetEdt()->setFocus();
}

QString TfrmSortGrid::SortItem(int row) const
{
    if (pdcbSort[row]->GetItemIndex() < 0)
        return {};
    int column = 1;
    while (ItemText(*FJexGridSQL.Metrics().GetColumn(column)) != pdcbSort[row]->GetEditText())
        ++column;
    return QString::number(column) + (pdrbDescending[row]->GetChecked() ? " DESC" : "");
}

void TfrmSortGrid::bOKClick()
{
    QStringList order;
    for (int row = 0; row < Rows; ++row)
        order << SortItem(row);
    order.removeAll({});
    FJexGridSQL.SortBy(order.join(','));
    SetModalResult(mrOk);
}

void TfrmSortGrid::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (IsEnter(key)) {
        key = 0;
        bOKClick();
    } else {
        TBForm::FormKeyDown(key, shift);
    }
}

void InstallGridDialogs()
{
    GridHooks::AdvancedSort = [](TJexGridSQL &grid) { MakeDialog<TfrmSortGrid>(grid)->ShowModal(); };
    GridHooks::PrintPreview = [](TJexGridSQL &grid) { MakeDialog<TfrmGridSQLPreview>(grid)->ShowModal(); };
}
