#include "platform/forms/StringGrid.h"
#include "support/ProcessorTimer.h"
#include "support/ScreenTest.h"
#include <QApplication>
#include <QHeaderView>
#include <QTest>

namespace
{
class TfrmGrid : public TForm
{
public:
    TStringGrid *grid = Own<TStringGrid>("grid");
    TfrmGrid()
    {
        grid->resize(500, 300);
        resize(500, 300);
        grid->SetColCount(3);
        grid->SetRowTexts(0, {"Name", "Hours", "Select"});
        grid->AddRow({"Ann", "40", "0"});
        grid->AddRow({"Bob", "7.5", "1"});
        grid->AddRow({"Cid", "", "NOCHECK"});
        grid->SetColCheck(2, true);
    }
    QPoint Center(int column, int row) const
    {
        return grid->viewport()->mapFrom(grid, grid->CellRect(column, row).center());
    }
};

class StringGridTest : public ScreenTest
{
protected:
    TfrmGrid *form = MakeForm<TfrmGrid>();
    TStringGrid *grid = form->grid;
    QStringList events;

    StringGridTest()
    {
        form->Show();
        Serve();
    }
    QString Column(int column) const
    {
        QStringList texts;
        for (int row = 1; row < grid->RowCount(); ++row)
            texts << grid->Cell(column, row);
        return texts.join(' ');
    }
};

TEST_F(StringGridTest, SortsByValueAndKeepsTheCurrentRow)
{
    grid->SetAutoSort(true);
    grid->SetRow(2);
    ClickAt(grid->horizontalHeader()->viewport(), {grid->ColWidth(0) + 20, 5});
    EXPECT_EQ(Column(0), "Cid Bob Ann"); // blank, 7.5, 40
    EXPECT_EQ(grid->Cell(0, grid->Row()), "Bob");
    ClickAt(grid->horizontalHeader()->viewport(), {grid->ColWidth(0) + 20, 5});
    EXPECT_EQ(Column(0), "Ann Bob Cid");
    grid->SetAutoSort(false); // who doesn't sort keeps the mark where it is true
    ClickAt(grid->horizontalHeader()->viewport(), {20, 5});
    EXPECT_EQ(grid->horizontalHeader()->sortIndicatorSection(), 1);
}

TEST_F(StringGridTest, TypingFindsANumberThatBlanksPutInOrder)
{
    grid->SetCell(1, 3, "   10045");
    grid->SetSortMark(1);
    grid->SetRow(1);
    grid->setFocus();
    QTest::keyClicks(grid, "1004");
    EXPECT_EQ(grid->Row(), 3);
}

TEST_F(StringGridTest, TicksByMouseAndBySpace)
{
    grid->OnCheckClick = [this](int, int row, bool ticked) {
        events << QString("%1%2").arg(row).arg(ticked ? "+" : "-");
    };
    ClickAt(grid->viewport(), form->Center(2, 1));
    ClickAt(grid->viewport(), form->Center(2, 3)); // no box there
    grid->SetRow(2);
    Press(Qt::Key_Space);
    EXPECT_EQ(events.join(' '), "1+ 2-");
    EXPECT_EQ(Column(2), "1 0 NOCHECK");
}

TEST_F(StringGridTest, ClickTellsOfMouseAndKeysButNotOfTheProgram)
{
    grid->OnClick = [this] { events << grid->Cell(0, grid->Row()); };
    grid->SetRow(3);
    ClickAt(grid->viewport(), form->Center(0, 1));
    Press(Qt::Key_Down);
    EXPECT_EQ(events.join(' '), "Ann Bob");
}

TEST_F(StringGridTest, IsCalledByItsWindow)
{
    form->SetCaption("People");
    grid->clearFocus();
    grid->setFocus();
    EXPECT_EQ(grid->accessibleName(), "People");
}

TEST_F(StringGridTest, EditsAndGoesToTheNextRow)
{
    grid->SetRowSelect(false);
    grid->SetColEditable(1, true);
    grid->OnEdited = [](int, int, QString &text) { text = text.toUpper(); };
    grid->SetRowCol(1, 1);
    grid->setFocus();
    Press(Qt::Key_F2);
    Type(QApplication::focusWidget(), "abc");
    Press(Qt::Key_Return);
    EXPECT_EQ(grid->Cell(1, 1), "ABC");
    EXPECT_EQ(grid->Row(), 2);
    Press(Qt::Key_Tab);
    Press(Qt::Key_Tab);
    EXPECT_EQ(grid->Row(), 1); // round the end
}

TEST_F(StringGridTest, RowsGoWithTheirObjects)
{
    grid->SetObject(0, 2, 42);
    grid->DeleteRow(1);
    EXPECT_EQ(grid->Object(0, 1).toInt(), 42);
    EXPECT_EQ(grid->model()->rowCount(), 2);
}

TEST_F(StringGridTest, HiddenAndDraggedColumnsKeepTheirWidth)
{
    grid->SetColWidth(0, 120);
    grid->SetColHidden(1, true);
    EXPECT_EQ(grid->ColWidth(1), 0);
    grid->SetColHidden(1, false);
    EXPECT_EQ(grid->ColWidth(1), 80);
    grid->horizontalHeader()->resizeSection(0, 150); // as dragging does
    EXPECT_EQ(grid->ColWidth(0), 150);
}

TEST_F(StringGridTest, HundredThousandRowsAreQuick)
{
    const ProcessorTimer time;
    grid->BeginUpdate();
    grid->SetRowCount(100001);
    for (int row = 1; row <= 100000; ++row)
        for (int column = 0; column < 3; ++column)
            grid->SetCell(column, row, QString::number((row * 7919 + column) % 100003));
    grid->EndUpdate();
    grid->FitColumns();
    grid->SortBy(0);
    grid->SetRow(99999);
    Serve();
    EXPECT_EQ(grid->Cell(0, 1), "1");
    RecordProperty("milliseconds", int(time.elapsed()));
    EXPECT_LT(time.elapsed(), 5000 * Slowness); // a widget a cell would take minutes
}

TEST_F(StringGridTest, LooksRight)
{
    SavePicture(form, "StringGrid");
}

TEST(TextTableTest, CsvComesBackAsItWent)
{
    TextTable table;
    table.FromCsv("a,\"b \"\"c\"\", d\",\n1,\"two\nlines\",3\n");
    EXPECT_EQ(table.Cell(1, 0), "b \"c\", d");
    EXPECT_EQ(table.Cell(1, 1), "two\nlines");
    EXPECT_EQ(table.ColCount(), 3);
    TextTable again;
    again.FromCsv(table.ToCsv(true));
    EXPECT_EQ(again.ToCsv(), table.ToCsv());
    EXPECT_EQ(table.ToCsv(), "a,\"b \"\"c\"\", d\",\r\n1,\"two\nlines\",3\r\n");

    table.FromCsv("\"Bud\" Miller,8\n\"Ann,8\n\"Lee, Jr.\" ,8\n\"Ray"); // one quote too many takes nobody's hours away
    EXPECT_EQ(table.RowCount(), 4);
    EXPECT_EQ(table.Cell(0, 1), "\"Ann");
    EXPECT_EQ(table.Cell(0, 2).trimmed(), "Lee, Jr.");
    table.FromCsv("\"Miller, \"Bud\" John\",5\n\"Bud\" Miller,\"Jr.\"");
    EXPECT_EQ(table.Cell(0, 0), "Miller, \"Bud\" John");
    EXPECT_EQ(table.Cell(1, 1), "Jr.");
}
} // namespace
