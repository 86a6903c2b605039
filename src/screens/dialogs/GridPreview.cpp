#include "screens/dialogs/GridPreview.h"

#include "controls/Hooks.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/user/Security.h"
#include "platform/forms/PrintPreview.h"
#include "screens/dialogs/AskFile.h"

#include <QFile>
#include <QSaveFile>

namespace
{
// The choices of the last preview, until the program ends.
bool ShrinkToFit = true, ShowGridLines = false;
TWindowState LastWindowState = TWindowState::Maximized;
} // namespace

TfrmGridSQLPreview::TfrmGridSQLPreview(TJexGridSQL &grid) : FSource(grid)
{
    SetScreenID("GRIDPRINT");
    setMinimumSize(Scaled(725, this), Scaled(300, this));
    const QString title = grid.Metrics().GetCaption();
    SetCaption(title.isEmpty() ? FormOf(&grid)->Caption() : title);
    PlaceMenu(mnuMain);
    mnuMain->Add("&Close", 1, [this] { bExitClick(); });
    mnuMain->Add("Print &All", 0, [this] { Print(false); });
    mnuMain->Add("Print &Selection", 0, [this] { Print(true); });
    FExport = mnuMain->Add("Export", 0, [this] { Export(); });
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
}

void TfrmGridSQLPreview::Design()
{
    Page page(Content());
    Page &options = page.Group(" Options ").Row();
    options.Add(chkShrinkToFit, "Shrink To &Fit").CaptionRight();
    options.Add(rbPortrait, "&Portrait").CaptionRight();
    options.Add(rbLandscape, "&Landscape").CaptionRight();
    options.Add(chkShowGridLines, "Show &Grid Lines").CaptionRight().OnClick([this] {
        gridPreview->SetLines(chkShowGridLines->GetChecked());
    });
    page.Add(gridPreview);

    const bool landscape = FSource.height() + 50 < FSource.width();
    rbLandscape->SetStateWithNoEvent(landscape);
    rbPortrait->SetStateWithNoEvent(!landscape);
    chkShrinkToFit->SetStateWithNoEvent(ShrinkToFit);
    chkShowGridLines->SetStateWithNoEvent(ShowGridLines);
    gridPreview->SetLines(ShowGridLines);
    gridPreview->SetMultiSelect(true);
    CopyGrid();
    SetActiveControl(gridPreview);
}

void TfrmGridSQLPreview::CopyGrid()
{
    const TStringGrid &source = FSource.Grid();
    std::vector<int> columns;
    for (int column = 1; column < source.ColCount(); ++column)
        if (!source.ColHidden(column))
            columns.push_back(column);
    gridPreview->BeginUpdate();
    gridPreview->SetColCount(int(columns.size()));
    gridPreview->SetRowCount(source.RowCount());
    for (int column = 0; column < int(columns.size()); ++column) {
        for (int row = 0; row < source.RowCount(); ++row)
            gridPreview->SetCell(column, row, source.Cell(columns[column], row));
        gridPreview->SetColWidth(column, qRound(source.ColWidth(columns[column]) * 1.05));
        gridPreview->SetColAlignment(column, source.LookOf(columns[column], 1).Alignment);
        if (const TGridColumn *ticks = FSource.Metrics().GetColumn(columns[column]); ticks && ticks->FIsCheckbox)
            gridPreview->SetColCheck(column, true, ticks->FDrawType == gcdQCheckBox);
    }
    constexpr int widest = 1 << 16; // comments are printed whole
    gridPreview->FitColumn(int(columns.size()) - 1, Scaled(20, this), widest);
    gridPreview->EndUpdate();
    gridPreview->SetRow(source.Row());
}

void TfrmGridSQLPreview::FormShow()
{
    TBaseScrollForm::FormShow();
    FExport->SetVisible(Allows("ExportGrid"));
    SetWindowState(LastWindowState);
}

void TfrmGridSQLPreview::FormClose(TCloseAction &action)
{
    ShrinkToFit = chkShrinkToFit->GetChecked();
    ShowGridLines = chkShowGridLines->GetChecked();
    if (WindowState() != TWindowState::Minimized)
        LastWindowState = WindowState();
    TBaseScrollForm::FormClose(action);
}

void TfrmGridSQLPreview::Print(bool onlySelected)
{
    const TGridPrint how{.Title = Caption(),
                         .OnlySelected = onlySelected,
                         .FitToPage = chkShrinkToFit->GetChecked(),
                         .Lines = chkShowGridLines->GetChecked(),
                         .Landscape = rbLandscape->GetChecked()};
    PrintNow({.Title = Caption(), .Document = std::make_shared<Pages>(GridPages(*gridPreview, how))});
}

// For spreadsheets: the mark at the beginning tells them that this is UTF-8, and no name becomes a formula.
static QByteArray SpreadsheetText(TextTable table)
{
    static const QRegularExpression formula("^[=@]|^[+-]\\S*\\p{L}");
    for (int row = 0; row < table.RowCount(); ++row)
        for (int column = 0; column < table.ColCount(); ++column)
            if (const QString cell = table.Cell(column, row); cell.contains(formula))
                table.SetCell(column, row, u'\'' + cell);
    constexpr bool quoteAll = true;
    return "\xef\xbb\xbf" + table.ToCsv(quoteAll).toUtf8();
}

void TfrmGridSQLPreview::Export()
{
    const QString name = AskExportFile(this, "Export Grid to a CSV File", "CSV files (*.csv)");
    if (name.isEmpty())
        return;
    QSaveFile file(name);
    if (!file.open(QFile::WriteOnly) || file.write(SpreadsheetText(gridPreview->Table())) < 0 || !file.commit())
        ShowMessageBox(
            {.Text = "The file could not be saved:\n" + name + "\n\n" + file.errorString(), .Type = TMsgType::Error});
}
