#include "platform/forms/RtfWriter.h"
#include <QBuffer>
#include <QImage>
#include <QTextBlock>
#include <QTextDocument>
#include <QTextList>
#include <QTextTable>
#include <QUrl>

namespace
{
int Twips(double pixels)
{
    return qRound(pixels * 15);
}

class Writer
{
public:
    Writer(const QTextDocument &document, const RtfPage &page) : FDocument(document), FPage(page) {}

    QByteArray Write()
    {
        FontNumber(FDocument.defaultFont().family());
        WriteFrame(FDocument.rootFrame()->begin());
        QByteArray head = "{\\rtf1\\ansi\\ansicpg1252\\uc1\\deff0\n{\\fonttbl";
        for (qsizetype i = 0; i < FFonts.size(); ++i)
            head += "{\\f" + Number(i) + "\\fnil " + Escaped(FFonts[i]) + ";}";
        head += "}\n{\\colortbl;";
        for (const QColor &color : std::as_const(FColors))
            head += "\\red" + Number(color.red()) + "\\green" + Number(color.green()) + "\\blue" +
                    Number(color.blue()) + ';';
        head += "}\n" + ListTables();
        head += "\\paperw" + Number(FPage.Width) + "\\paperh" + Number(FPage.Height) + "\\margl" + Number(FPage.Left) +
                "\\margr" + Number(FPage.Right) + "\\margt" + Number(FPage.Top) + "\\margb" + Number(FPage.Bottom) +
                '\n';
        return head + FBody + '}';
    }

private:
    static QByteArray Number(qint64 value) { return QByteArray::number(value); }

    static QByteArray Escaped(const QString &text)
    {
        QByteArray escaped;
        for (const QChar c : text) {
            if (c == '\\' || c == '{' || c == '}')
                escaped += '\\', escaped += c.toLatin1();
            else if (c == '\t')
                escaped += "\\tab ";
            else if (c == QChar::LineSeparator)
                escaped += "\\line ";
            else if (c == QChar::Nbsp)
                escaped += "\\~";
            else if (c.unicode() < 0x20)
                continue;
            else if (c.unicode() < 0x80)
                escaped += c.toLatin1();
            else
                escaped += "\\u" + Number(qint16(c.unicode())) + '?';
        }
        return escaped;
    }

    qsizetype FontNumber(const QString &name)
    {
        if (!FFonts.contains(name))
            FFonts << name;
        return FFonts.indexOf(name);
    }

    qsizetype ColorNumber(const QColor &color)
    {
        if (!FColors.contains(color))
            FColors << color;
        return FColors.indexOf(color) + 1;
    }

    void WriteFrame(QTextFrame::iterator it)
    {
        for (; !it.atEnd(); ++it) {
            if (auto *table = qobject_cast<QTextTable *>(it.currentFrame())) {
                WriteTable(*table);
            } else if (it.currentFrame()) {
                WriteFrame(it.currentFrame()->begin());
            } else {
                // The empty paragraph that a document keeps before a table is no part of the text.
                auto next = it;
                ++next;
                const bool beforeTable = !next.atEnd() && qobject_cast<QTextTable *>(next.currentFrame());
                const bool last = next.atEnd() && it.currentBlock() == FDocument.lastBlock();
                if (beforeTable && it.currentBlock().length() == 1)
                    continue;
                WriteParagraph(it.currentBlock(), false);
                if (!last || it.currentBlock().length() > 1)
                    FBody += "\\par\n";
            }
        }
    }

    void WriteParagraph(const QTextBlock &block, bool inTable)
    {
        const QTextBlockFormat format = block.blockFormat();
        FBody += "\\pard\\plain";
        if (inTable)
            FBody += "\\intbl";
        if (format.pageBreakPolicy() & QTextFormat::PageBreak_AlwaysBefore)
            FBody += "\\pagebb";
        const Qt::Alignment alignment = format.alignment();
        FBody += alignment & Qt::AlignRight     ? "\\qr"
                 : alignment & Qt::AlignHCenter ? "\\qc"
                 : alignment & Qt::AlignJustify ? "\\qj"
                                                : "\\ql";
        if (const QTextList *list = block.textList()) {
            const int level = std::clamp(list->format().indent() - 1, 0, 8);
            FBody += "\\fi-360\\li" + Number(720 * (level + 1)) + "\\ls" + Number(ListNumber(*list)) + "\\ilvl" +
                     Number(level);
        } else {
            Measure("\\li", format.leftMargin() + 40 * format.indent());
            Measure("\\fi", format.textIndent());
        }
        Measure("\\ri", format.rightMargin());
        Measure("\\sb", format.topMargin());
        Measure("\\sa", format.bottomMargin());
        if (format.lineHeightType() == QTextBlockFormat::ProportionalHeight)
            FBody += "\\sl" + Number(qRound(format.lineHeight() * 2.4)) + "\\slmult1";
        if (format.hasProperty(QTextFormat::BlockTrailingHorizontalRulerWidth))
            FBody += "\\brdrb\\brdrs\\brdrw10\\brsp20";
        for (const QTextOption::Tab &tab : format.tabPositions()) {
            FBody += tab.type == QTextOption::RightTab       ? "\\tqr"
                     : tab.type == QTextOption::CenterTab    ? "\\tqc"
                     : tab.type == QTextOption::DelimiterTab ? "\\tqdec"
                                                             : "";
            FBody += "\\tx" + Number(Twips(tab.position));
        }
        FBody += '\n';
        if (const QTextList *list = block.textList()) {
            const bool bullet = list->format().style() >= QTextListFormat::ListSquare;
            FBody += "{\\listtext\\plain " + (bullet ? "\\u8226?" : Escaped(list->itemText(block))) + "\\tab}";
        }
        for (auto it = block.begin(); !it.atEnd(); ++it)
            WriteRun(it.fragment());
        if (block.length() == 1)
            FBody += CharacterWords(block.charFormat()) + ' ';
    }

    void Measure(const char *word, double pixels)
    {
        if (Twips(pixels))
            FBody += word + Number(Twips(pixels));
    }

    QByteArray CharacterWords(const QTextCharFormat &format)
    {
        QByteArray words;
        const QStringList families = format.fontFamilies().toStringList();
        if (!families.isEmpty())
            words += "\\f" + Number(FontNumber(families.first()));
        const double size = format.fontPointSize() > 0 ? format.fontPointSize() : FDocument.defaultFont().pointSizeF();
        words += "\\fs" + Number(qRound(size * 2));
        if (format.fontWeight() > QFont::Medium)
            words += "\\b";
        if (format.fontItalic())
            words += "\\i";
        if (format.fontUnderline() || format.underlineStyle() != QTextCharFormat::NoUnderline)
            words += "\\ul";
        if (format.fontStrikeOut())
            words += "\\strike";
        if (format.verticalAlignment() == QTextCharFormat::AlignSuperScript)
            words += "\\super";
        if (format.verticalAlignment() == QTextCharFormat::AlignSubScript)
            words += "\\sub";
        if (format.foreground().style() != Qt::NoBrush)
            words += "\\cf" + Number(ColorNumber(format.foreground().color()));
        if (format.background().style() != Qt::NoBrush) {
            const QByteArray color = Number(ColorNumber(format.background().color()));
            words += "\\chshdng0\\chcbpat" + color + "\\cb" + color;
        }
        return words;
    }

    void WriteRun(const QTextFragment &run)
    {
        const QTextCharFormat format = run.charFormat();
        if (format.isImageFormat())
            return WritePicture(format.toImageFormat());
        const QByteArray text = '{' + CharacterWords(format) + ' ' + Escaped(run.text()) + '}';
        if (format.isAnchor() && !format.anchorHref().isEmpty())
            FBody +=
                "{\\field{\\*\\fldinst{HYPERLINK \"" + Escaped(format.anchorHref()) + "\"}}{\\fldrslt" + text + "}}";
        else
            FBody += text;
    }

    void WritePicture(const QTextImageFormat &format)
    {
        const QImage image = FDocument.resource(QTextDocument::ImageResource, QUrl(format.name())).value<QImage>();
        QByteArray png;
        QBuffer buffer(&png);
        buffer.open(QIODevice::WriteOnly);
        if (image.isNull() || !image.save(&buffer, "PNG"))
            return;
        const double width = format.width() > 0 ? format.width() : image.width();
        const double height = format.height() > 0 ? format.height() : image.height();
        FBody += "{\\*\\shppict{\\pict\\pngblip\\picw" + Number(image.width()) + "\\pich" + Number(image.height()) +
                 "\\picwgoal" + Number(Twips(width)) + "\\pichgoal" + Number(Twips(height)) + '\n' + png.toHex() + "}}";
    }

    void WriteTable(const QTextTable &table)
    {
        const QList<QTextLength> widths = table.format().columnWidthConstraints();
        std::vector<int> edges;
        int edge = 0;
        for (int column = 0; column < table.columns(); ++column) {
            const QTextLength width = column < widths.size() ? widths[column] : QTextLength();
            const int whole = FPage.Width - FPage.Left - FPage.Right;
            edge += width.type() == QTextLength::FixedLength        ? Twips(width.rawValue())
                    : width.type() == QTextLength::PercentageLength ? int(whole * width.rawValue() / 100)
                                                                    : whole / table.columns();
            edges.push_back(edge);
        }
        for (int row = 0; row < table.rows(); ++row) {
            FBody += "\\trowd\\trgaph60";
            for (int column = 0; column < table.columns();) {
                const QTextTableCell cell = table.cellAt(row, column);
                column = cell.column() + cell.columnSpan();
                if (cell.rowSpan() > 1)
                    FBody += cell.row() == row ? "\\clvmgf" : "\\clvmrg";
                if (table.format().border() > 0)
                    for (const char *side : {"t", "l", "b", "r"})
                        FBody += QByteArray("\\clbrdr") + side + "\\brdrs\\brdrw10";
                if (cell.format().background().style() != Qt::NoBrush)
                    FBody += "\\clcbpat" + Number(ColorNumber(cell.format().background().color()));
                FBody += "\\cellx" + Number(edges[std::size_t(column) - 1]);
            }
            FBody += '\n';
            for (int column = 0; column < table.columns();) {
                const QTextTableCell cell = table.cellAt(row, column);
                column = cell.column() + cell.columnSpan();
                WriteCell(cell, cell.row() == row);
            }
            FBody += "\\row\n";
        }
        FBody += "\\pard\n";
    }

    void WriteCell(const QTextTableCell &cell, bool withText)
    {
        bool first = true;
        for (auto it = cell.begin(); withText && !it.atEnd(); ++it) {
            if (!it.currentBlock().isValid())
                continue;
            if (!std::exchange(first, false))
                FBody += "\\par\n";
            WriteParagraph(it.currentBlock(), true);
        }
        if (first)
            FBody += "\\pard\\intbl";
        FBody += "\\cell\n";
    }

    // ---- Lists

    int ListNumber(const QTextList &list)
    {
        if (!FLists.contains(&list))
            FLists << &list;
        return int(FLists.indexOf(&list)) + 1;
    }

    QByteArray ListTables() const
    {
        if (FLists.isEmpty())
            return {};
        QByteArray lists = "{\\*\\listtable", overrides = "{\\*\\listoverridetable";
        for (qsizetype i = 0; i < FLists.size(); ++i) {
            lists += "{\\list\\listtemplateid" + Number(i + 1);
            for (int level = 0; level < 9; ++level)
                lists += Level(*FLists[i], level);
            lists += "\\listid" + Number(i + 1) + "}\n";
            overrides += "{\\listoverride\\listid" + Number(i + 1) + "\\listoverridecount0\\ls" + Number(i + 1) + '}';
        }
        return lists + "}\n" + overrides + "}\n";
    }

    static QByteArray Level(const QTextList &list, int level)
    {
        int kind = 23;
        switch (list.format().style()) {
        case QTextListFormat::ListDecimal:
            kind = 0;
            break;
        case QTextListFormat::ListUpperRoman:
            kind = 1;
            break;
        case QTextListFormat::ListLowerRoman:
            kind = 2;
            break;
        case QTextListFormat::ListUpperAlpha:
            kind = 3;
            break;
        case QTextListFormat::ListLowerAlpha:
            kind = 4;
            break;
        default:
            break;
        }
        const QByteArray text = kind == 23 ? "{\\leveltext\\'01\\u8226?;}{\\levelnumbers;}"
                                           : "{\\leveltext\\'02\\'0" + Number(level) + ".;}{\\levelnumbers\\'01;}";
        return "{\\listlevel\\levelnfc" + Number(kind) + "\\leveljc0\\levelstartat1\\levelfollow0" + text +
               "\\fi-360\\li" + Number(720 * (level + 1)) + '}';
    }

    const QTextDocument &FDocument;
    const RtfPage FPage;
    QByteArray FBody;
    QStringList FFonts;
    QList<QColor> FColors;
    QList<const QTextList *> FLists;
};
} // namespace

QByteArray WriteRtf(const QTextDocument &document, const RtfPage &page)
{
    return Writer(document, page).Write();
}
