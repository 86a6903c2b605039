#include "platform/forms/Pages.h"
#include "platform/forms/PrintPreview.h"
#include "support/ScreenTest.h"
#include <QFile>
#include <QPrinter>
#include <QTemporaryDir>

namespace
{
class PagesTest : public ScreenTest
{
protected:
    static std::shared_ptr<Pages> Numbered(int count)
    {
        auto pages = std::make_shared<Pages>();
        for (int page = 1; page <= count; ++page) {
            pages->NewPage();
            pages->Text(20, 20, QString("Sheet %1").arg(page), {.Size = 20});
        }
        return pages;
    }
};

TEST_F(PagesTest, WrappedTextsKeepEveryWord)
{
    const TTextLook look;
    const QString text = "A text of several words, and\nUnbreakablewordthatislongerthanthelineitself end";
    const QStringList lines = Pages::Wrap(text, look, 30);
    for (const QString &line : lines)
        EXPECT_LE(Pages::WidthOf(line, look), 30) << line.toStdString();
    EXPECT_EQ(lines.join("").remove(' '), QString(text).remove(' ').remove('\n'));
    EXPECT_EQ(Pages::Wrap("", look, 30), QStringList{""});
}

TEST_F(PagesTest, OnlyWhatWasPrintedCounts)
{
    const QTemporaryDir folder;
    const auto choose = std::exchange(ChoosePrinter, [&](QPrinter &printer, bool) {
        printer.setOutputFileName(folder.filePath("out.pdf"));
        printer.setPrintRange(QPrinter::PageRange);
        printer.setFromTo(2, 3);
        return true;
    });
    QStringList printed;
    const TPrintJob job{.Title = "Checks", .Document = Numbered(5), .Done = [&](int first, int last) {
                            printed << QString("%1-%2").arg(first).arg(last);
                        }};
    TForm *preview = ShowPrintPreview(job);
    Serve();
    EXPECT_EQ(printed, QStringList()); // a look changes nothing
    Press(Qt::Key_P, Qt::ControlModifier);
    EXPECT_EQ(printed, QStringList{"2-3"});
    preview->Close();

    ChoosePrinter = [&](QPrinter &printer, bool) {
        printer.setOutputFileName("/nowhere/out.pdf"); // a printer that refuses
        return true;
    };
    EXPECT_FALSE(PrintNow(job));
    EXPECT_TRUE(TakeMessages().contains("is not accepting pages"));
    EXPECT_EQ(printed.size(), 1);
    ChoosePrinter = choose;
}

TEST_F(PagesTest, PreviewOfAThousandPagesGoesWhereItIsTold)
{
    TForm *preview = ShowPrintPreview({.Title = "Long", .Document = Numbered(1000)});
    Serve();
    EXPECT_EQ(TextOf(preview, "lblPage").trimmed(), "Page 1 of 1000");
    Press(Qt::Key_End);
    EXPECT_EQ(TextOf(preview, "lblPage").trimmed(), "Page 1000 of 1000");
    SavePicture(preview, "Pages");
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_TRUE(OpenForms().empty());
}
} // namespace
