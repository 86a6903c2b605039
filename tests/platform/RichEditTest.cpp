#include "platform/forms/RichEdit.h"
#include "platform/forms/RtfWriter.h"
#include "support/ProcessorTimer.h"
#include "support/ScreenTest.h"
#include <QFile>
#include <QTextBlock>
#include <QTextDocument>
#include <QTextList>
#include <QTextTable>

namespace
{
// The samples were written by a word processor.
QByteArray Sample(const char *name)
{
    QFile file(QString(KORVEL_SOURCE_DIR "/tests/platform/samples/%1").arg(name));
    EXPECT_TRUE(file.open(QIODevice::ReadOnly));
    return file.readAll();
}

QTextCharFormat FormatOf(const QTextDocument &document, const QString &text)
{
    return document.find(text).charFormat();
}

class RichEditTest : public ScreenTest
{
protected:
    TRichEdit edit;
};

TEST_F(RichEditTest, UnchangedTextComesBackByteForByte)
{
    const QByteArray rtf = Sample("office.rtf");
    edit.SetRtf(rtf);
    EXPECT_EQ(edit.Rtf(), rtf);
    edit.SetRtf("plain text, \x93quoted\x94");
    EXPECT_EQ(edit.PlainText(), u"plain text, “quoted”"_qs);
    EXPECT_EQ(edit.Rtf(), "plain text, \x93quoted\x94");
    edit.SetRtfText(u"naïve – kept"_qs);
    EXPECT_EQ(edit.RtfText(), u"naïve – kept"_qs);
    edit.SetRtf("{\\rtf1 {\\*\\shppict{\\pict\\jpegblip ffd8}}{\\nonshppict{\\pict\\wmetafile8{\\sv :\\}}0100}}Ann}");
    EXPECT_EQ(edit.Rtf(), "{\\rtf1 {\\*\\shppict{\\pict\\jpegblip ffd8}}Ann}") << "but for second copies of pictures";
}

TEST_F(RichEditTest, ShowsAResumeAsItsWriterMeantIt)
{
    edit.SetRtf(Sample("resume.rtf"));
    const QTextDocument &document = *edit.document();
    EXPECT_EQ(edit.Losses(), QStringList());
    EXPECT_EQ(document.find("Ann").block().blockFormat().alignment(), Qt::AlignHCenter);
    EXPECT_EQ(FormatOf(document, "Ann").foreground().color(), QColor(0x1f, 0x4e, 0x79));
    EXPECT_EQ(FormatOf(document, "ann@example.org").anchorHref(), "mailto:ann@example.org");
    EXPECT_TRUE(FormatOf(document, "Cascade Foods").fontItalic());
    EXPECT_TRUE(FormatOf(document, "under").fontUnderline());
    EXPECT_EQ(FormatOf(document, "marked").background().color(), QColor(Qt::yellow));
    EXPECT_EQ(document.find("Right").block().blockFormat().alignment() & Qt::AlignRight, Qt::AlignRight);

    const QTextTable *table = document.find("Warehouse").currentTable();
    ASSERT_TRUE(table);
    EXPECT_EQ(table->rows(), 2);
    EXPECT_EQ(table->cellAt(document.find("Forklift")).columnSpan(), 2);
    const QTextList *bullets = document.find("Led 12").block().textList();
    ASSERT_TRUE(bullets);
    EXPECT_EQ(bullets->format().style(), QTextListFormat::ListDisc);
    EXPECT_EQ(bullets->count(), 2);
    const QTextList *numbers = document.find("Second").block().textList();
    ASSERT_TRUE(numbers);
    EXPECT_EQ(numbers->itemText(document.find("Second").block()), "2.");
    edit.resize(700, 500);
    edit.show();
    SavePicture(&edit, "RichEdit");
}

TEST_F(RichEditTest, TextOfUnknownThingsStaysReadable)
{
    edit.SetRtf(Sample("office.rtf"));
    const QString text = edit.PlainText();
    for (const char *part : {"Ben Ortiz, 555-0199", "Driver\t2020", "without an accident", "in Oregon",
                             "Licence in a box", "After the box", "References on request"})
        EXPECT_EQ(text.count(part), 1) << part << " in " << text.toStdString();
    EXPECT_EQ(edit.Losses().join(", "), "headers and footers, footnotes, text boxes and drawings");
    EXPECT_EQ(edit.Page().Width, 11906);
}

TEST_F(RichEditTest, WhatItWritesItReadsAgain)
{
    for (const char *sample : {"resume.rtf", "office.rtf"}) {
        QTextDocument first, second;
        const RtfPage page = ReadRtf(Sample(sample), first).Page;
        const QByteArray written = WriteRtf(first, page);
        EXPECT_EQ(ReadRtf(written, second).Losses, QStringList());
        EXPECT_TRUE(second.toHtml() == first.toHtml()) << sample;
        EXPECT_EQ(WriteRtf(second, page), written) << sample;
        QFile file(QString(KORVEL_BUILD_DIR "/pictures/written-%1").arg(sample));
        if (file.open(QIODevice::WriteOnly))
            file.write(written);
    }
}

TEST_F(RichEditTest, ReadsSignsOfAllKinds)
{
    const struct {
        const char *rtf;
        QString text;
    } cases[] = {
        {"{\\rtf1\\ansi\\ansicpg1252 caf\\'e9 \\'93x\\'94\\par}", u"café “x”"_qs},
        {"{\\rtf1\\ansi\\uc1\\u8364?5 \\uc2\\u8364\\'80\\'80x}", u"€5 €x"_qs},
        {"{\\rtf1\\ansi{\\fonttbl{\\f0 Arial;}{\\f1\\fcharset204 Arial;}}\\f1\\'cf\\f0 a}", u"Пa"_qs},
        {"{\\rtf1 a\\{b\\}\\\\\\tab c\\line d\\~e}", u"a{b}\\\tc\nd e"_qs},
        {"{\\rtf1{\\fonttbl{\\f3\\fcharset2 Symbol;}}\\f3\\'b7\\plain  one}", u"• one"_qs},
        {"{\\rtf1 a{\\*\\unheard of}b{\\v hidden}c", "abc"},
        {"{\\rtf1 a}}}}", "a"},
        {"{\\rtf1\\trowd\\cellx1000 one\\intbl\\cell two", "one\ntwo"}, // cut off in the midst of a table
    };
    for (const auto &each : cases) {
        QTextDocument document;
        ReadRtf(each.rtf, document);
        EXPECT_EQ(document.toPlainText(), each.text) << each.rtf;
        EXPECT_EQ(RtfToPlainText(each.rtf), each.text) << each.rtf;
    }
}

TEST_F(RichEditTest, AnEditedTextIsWrittenAnew)
{
    edit.SetRtf(
        "{\\rtf1\\ansi{\\fonttbl{\\f0 Arial;}}\\pard\\brdrt\\brdrnone\\brdrb\\brdrs Skills\\par\\pard\\f0\\fs20 one}");
    edit.show();
    edit.moveCursor(QTextCursor::End);
    edit.insertPlainText(u" ✓two"_qs);
    EXPECT_TRUE(edit.Modified());
    EXPECT_EQ(edit.Rtf().count("\\brdrb"), 1) << "the line below a heading";
    EXPECT_TRUE(edit.Rtf().contains("{\\f1\\fs20 one \\u10003?two}")) << edit.Rtf().toStdString();
}
} // namespace

TEST_F(RichEditTest, AnyNumberOfFontsIsReadAtOnce)
{
    QByteArray text = "{\\rtf1{\\fonttbl";
    for (int i = 0; i < 100000; ++i)
        text += "{\\f0 Some Font;}";
    text += "}\\f0 Hello}";
    const ProcessorTimer time;
    edit.SetRtf(text);
    EXPECT_LT(time.elapsed(), 2000 * Slowness);
    EXPECT_EQ(edit.PlainText(), "Hello");
}
