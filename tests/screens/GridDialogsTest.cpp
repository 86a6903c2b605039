#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/dialogs/AskFile.h"
#include "screens/dialogs/GridPreview.h"
#include "support/AgencyTest.h"

class GridDialogs : public AgencyTest
{
protected:
    TJexGridSQL &Grid()
    {
        auto *form = MakeForm<TBaseViewGridForm>();
        form->SetCaption("Customers");
        form->viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_CUSTOMER");
        form->viewGridSQL->SetJexSQLParameters("NULL");
        form->viewGridSQL->RefreshSQL();
        form->Show();
        form->resize(900, 500);
        Serve();
        return *form->viewGridSQL;
    }
};

TEST_F(GridDialogs, SortBySeveralColumns)
{
    TJexGridSQL &grid = Grid();
    ASSERT_GT(grid.GetRowCount(), 1);
    grid.SetJexSortOrder("1 DESC");
    WhenModal([](TForm &dialog) {
        auto *second = dialog.Find<TJexCombo>("pdcbSort2");
        EXPECT_TRUE(dialog.Find<TJexRadioButton>("pdrbDescending1")->GetChecked());
        Serve();
        SavePicture(&dialog, "sort-grid");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        second->SetFocus();
        Press(Qt::Key_Down);                   // the first column, as in the row above
        EXPECT_EQ(second->GetItemIndex(), -1); // a column is sorted by once
        Press(Qt::Key_End);
        EXPECT_GE(second->GetItemIndex(), 0);
        Click(&dialog, "btnOK");
    });
    GridHooks::AdvancedSort(grid);
    EXPECT_TRUE(grid.JexSortOrder().startsWith("1 DESC,")) << grid.JexSortOrder().toStdString();
}

TEST_F(GridDialogs, PreviewShowsWhatTheGridShows)
{
    TJexGridSQL &grid = Grid();
    WhenModal([&](TForm &dialog) {
        const TStringGrid &preview = dynamic_cast<TfrmGridSQLPreview &>(dialog).Preview();
        EXPECT_EQ(preview.RowCount(), grid.Grid().RowCount());
        EXPECT_EQ(preview.Cell(0, 0), grid.Grid().Cell(1, 0));
        EXPECT_EQ(dialog.Caption(), "Customers") << "the title that is printed";
        SavePicture(&dialog, "grid-preview");
        dialog.SetModalResult(mrCancel);
    });
    GridHooks::PrintPreview(grid);
}

TEST_F(GridDialogs, AnExportedListOpensInSpreadsheets)
{
    db1->ExecuteCommand("UPDATE CustomerMaster SET Customer_Name = N'=Café(1)' "
                        "WHERE Customer_ID = (SELECT MIN(Customer_ID) FROM CustomerMaster)");
    TJexGridSQL &grid = Grid();
    const QString name = FFolder.filePath("list.csv");
    Replace(ExportFileHook, [=](const QString &, const QString &) { return name; });
    WhenModal([](TForm &dialog) {
        TJexSmoothMenu *menu = dialog.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption("Export"));
        dialog.SetModalResult(mrCancel);
    });
    GridHooks::PrintPreview(grid);
    QFile file(name);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray text = file.readAll();
    EXPECT_TRUE(text.startsWith("\xef\xbb\xbf\"") && text.contains("\"'=Caf\xc3\xa9(1)\""))
        << text.left(500).constData();
}
