#include "platform/forms/PrintPreview.h"
#include "platform/forms/RichEditor.h"
#include "platform/forms/StringGrid.h"
#include "support/ScreenTest.h"
#include <QAction>
#include <QFile>
#include <QLabel>
#include <QPrinter>
#include <QTemporaryDir>
#include <QTest>

namespace
{
class PrintTest : public ScreenTest
{
};

TEST_F(PrintTest, PreviewShowsAllPagesOfAGrid)
{
    TStringGrid grid;
    grid.SetColCount(4);
    grid.SetRowTexts(0, {"Employee", "Name", "Hours", "Select"});
    for (int i = 1; i <= 120; ++i)
        grid.AddRow({QString("EM%1").arg(i, 6, 10, QChar('0')), "Lee, Ann", "40.00", i % 3 ? "0" : "1"});
    grid.SetColCheck(3, true);
    grid.SetColWidth(1, 300);
    grid.SetColHidden(0, true);
    WhenModal([](TForm &preview) {
        Serve();
        EXPECT_EQ(TextOf(&preview, "lblPage").trimmed(), "Page 1 of 3");
        SavePicture(&preview, "PrintPreview");
        Press(Qt::Key_PageDown);
        Press(Qt::Key_PageDown);
        EXPECT_EQ(TextOf(&preview, "lblPage").trimmed(), "Page 2 of 3");
        Press(Qt::Key_Escape);
    });
    ShowPrintPreview({.Title = "Employees",
                      .Document = std::make_shared<Pages>(GridPages(grid, {.Title = "Employees"})),
                      .Modal = true});
}

TEST_F(PrintTest, ATextFillsThePageThatItWasLaidOutFor)
{
    TRichEdit field;
    field.SetRtf("{\\rtf1\\ansi\\fs24 " + QByteArray("line\\par ").repeated(36) + "}");
    const QTemporaryDir folder;
    QPrinter printer;
    printer.setOutputFileName(folder.filePath("text.pdf"));
    printer.setPageSize(QPageSize(QPageSize::Letter));
    field.Paint(printer);
    QFile pdf(printer.outputFileName());
    ASSERT_TRUE(pdf.open(QIODevice::ReadOnly));
    EXPECT_EQ(pdf.readAll().count("/Type /Page\n"), 1);
}

TEST_F(PrintTest, AnEmptyListIsABlankPage)
{
    TRichEdit field;
    field.textCursor().createList(QTextListFormat::ListDisc);
    const QTemporaryDir folder;
    QPrinter printer;
    printer.setOutputFileName(folder.filePath("text.pdf"));
    field.Paint(printer);
    EXPECT_TRUE(QFile::exists(printer.outputFileName()));
}

// Marked from below, so that the cursor stands in the list.
TEST_F(PrintTest, BulletsEndWhenPlainLinesAreMarkedToo)
{
    auto *editor = MakeForm<TRichEditor>();
    editor->Show();
    Serve();
    editor->Editor->setPlainText("one\ntwo\nthree");
    for (const auto &action : editor->findChildren<QAction *>())
        if (action->text() == u"Bullets") {
            action->trigger();
            Press(Qt::Key_End, Qt::ControlModifier);
            Press(Qt::Key_Home, Qt::ControlModifier | Qt::ShiftModifier);
            ASSERT_TRUE(editor->Editor->textCursor().currentList());
            action->trigger();
        }
    EXPECT_FALSE(editor->Editor->textCursor().currentList());
    EXPECT_EQ(editor->Editor->PlainText(), "one\ntwo\nthree");
}

TEST_F(PrintTest, ATableThatEnterHasReplacedComesBack)
{
    TRichEdit field;
    field.setHtml("<table border=1><tr><td>a</td><td>b</td></tr><tr><td colspan=2>c</td></tr></table>");
    field.show();
    field.selectAll();
    QTest::keyClick(&field, Qt::Key_Return);
    while (field.document()->isUndoAvailable())
        field.undo();
    EXPECT_EQ(field.PlainText().simplified(), "a b c");
}

TEST_F(PrintTest, EditorSavesWhatWasTypedAndWarnsOfLosses)
{
    TRichEdit field;
    field.SetRtf("{\\rtf1\\ansi one{\\footnote two}}");
    Answer(mrNo);
    EXPECT_FALSE(EditRichText(field, "Edit Resume", "Resume"));
    EXPECT_TRUE(TakeMessages().contains("it loses footnotes"));

    field.SetRtf("{\\rtf1\\ansi one}");
    WhenModal([](TForm &editor) {
        Press(Qt::Key_End, Qt::ControlModifier);
        Press(Qt::Key_B, Qt::ControlModifier);
        QTest::keyClicks(editor.Find<QWidget>("Editor"), " two");
        SavePicture(&editor, "RichEditor");
        EXPECT_EQ(LayoutFaults(&editor), "");
        Press(Qt::Key_Escape); // asks
    });
    Answer(mrYes);
    EXPECT_TRUE(EditRichText(field, "Edit Resume", "Resume"));
    EXPECT_EQ(field.PlainText(), "one two");
    EXPECT_TRUE(field.Rtf().contains("\\b")) << field.Rtf().toStdString();
    EXPECT_FALSE(field.Modified());

    WhenModal([](TForm &) { Press(Qt::Key_Escape); }); // nothing changed, nothing asked
    EXPECT_FALSE(EditRichText(field, "Edit Resume", "Resume"));
}
} // namespace
