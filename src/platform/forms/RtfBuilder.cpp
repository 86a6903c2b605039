#include "platform/forms/RtfContent.h"
#include <QImage>
#include <QTextCursor>
#include <QTextDocument>
#include <QTextList>
#include <QTextTable>
#include <QUrl>
#include <map>
#include <set>

using namespace Rtf;

namespace
{
constexpr std::size_t MostColumns = 128; // word processors have 63; rows that differ make some more

class Builder
{
public:
    Builder(const Content &content, QTextDocument &document)
        : FContent(content), FDocument(document), FCursor(&document)
    {
    }

    void Build()
    {
        FDocument.clear();
        FCursor = QTextCursor(&FDocument);
        QTextCursor whole(&FDocument); // laid out once, at the end, and not after each run of text
        whole.beginEditBlock();
        bool fresh = true; // the cursor stands in a paragraph that nothing has been written to
        for (const Block &block : FContent.blocks) {
            if (block.table.empty()) {
                Write(FCursor, block.paragraph, fresh);
                fresh = false;
            } else {
                if (!fresh)
                    FCursor.insertBlock(QTextBlockFormat(),
                                        QTextCharFormat()); // a table needs one before it; it isn't shown
                WriteTable(block.table);
                FCursor.movePosition(QTextCursor::End);
                fresh = true;
            }
        }
        whole.endEditBlock();
    }

private:
    void Write(QTextCursor &cursor, const Paragraph &paragraph, bool fresh)
    {
        const QTextCharFormat look = paragraph.runs.empty() ? QTextCharFormat() : paragraph.runs.back().format;
        if (fresh) {
            cursor.setBlockFormat(paragraph.format);
            cursor.mergeBlockCharFormat(look); // a cell keeps its span there too
        } else {
            cursor.insertBlock(paragraph.format, look);
            if (cursor.currentList())
                cursor.currentList()->remove(cursor.block());
            cursor.setBlockFormat(paragraph.format);
        }
        for (const Run &run : paragraph.runs) {
            if (run.picture.isEmpty())
                cursor.insertText(run.text, run.format);
            else
                InsertPicture(cursor, run);
        }
        if (paragraph.list)
            JoinList(cursor, paragraph);
    }

    void JoinList(QTextCursor &cursor, const Paragraph &paragraph)
    {
        QTextList *&list = FLists[{paragraph.list, paragraph.level}];
        if (list)
            return list->add(cursor.block());
        QTextListFormat format;
        format.setStyle(FContent.lists.value(paragraph.list).value(paragraph.level, QTextListFormat::ListDisc));
        format.setIndent(paragraph.level + 1);
        list = cursor.createList(format);
    }

    void InsertPicture(QTextCursor &cursor, const Run &run)
    {
        const QImage image = QImage::fromData(run.picture);
        if (image.isNull())
            return;
        const QString name = QString("picture:%1").arg(++FPictures);
        FDocument.addResource(QTextDocument::ImageResource, QUrl(name), image);
        QTextImageFormat format;
        format.setName(name);
        if (run.pictureSize.width() >= 1 && run.pictureSize.height() >= 1) {
            format.setWidth(run.pictureSize.width());
            format.setHeight(run.pictureSize.height());
        }
        cursor.insertImage(format);
    }

    static std::vector<int> Apart(const std::set<int> &all, int near)
    {
        std::vector<int> edges;
        for (const int edge : all)
            if (edges.empty() || qint64(edge) - edges.back() > near)
                edges.push_back(edge);
        return edges;
    }

    // Rows may divide the width differently: every edge of a cell makes a column, cells reach over several.
    void WriteTable(const std::vector<Row> &rows)
    {
        std::set<int> all;
        for (const Row &row : rows)
            for (const CellPlace &place : row.places)
                all.insert(place.right);
        if (all.empty())
            all.insert(FContent.textWidth);
        int near = 60; // edges so near are meant to be the same
        std::vector<int> edges = Apart(all, near);
        while (edges.size() > MostColumns)
            edges = Apart(all, near *= 2);
        const auto columnOf = [&](int right) {
            std::size_t column = 0;
            while (column + 1 < edges.size() && edges[column] < right - near)
                ++column;
            return int(column);
        };

        QTextTableFormat format;
        bool border = false;
        for (const Row &row : rows)
            for (const CellPlace &place : row.places)
                border |= place.border;
        format.setBorder(border ? 1 : 0);
        format.setBorderCollapse(true);
        format.setBorderStyle(border ? QTextFrameFormat::BorderStyle_Solid : QTextFrameFormat::BorderStyle_None);
        format.setCellPadding(3);
        format.setCellSpacing(0);
        QList<QTextLength> widths;
        int left = rows.front().left;
        // A table wider than its page was meant to fill it.
        const double scale = std::min(1.0, double(FContent.textWidth) / std::max(1, edges.back() - left));
        for (const int edge : edges) {
            widths << QTextLength(QTextLength::FixedLength, qRound(std::max(60, edge - left) * scale) / 15.0);
            left = edge;
        }
        format.setColumnWidthConstraints(widths);
        QTextTable *table = FCursor.insertTable(int(rows.size()), std::max(1, int(edges.size())), format);

        for (std::size_t r = 0; r < rows.size(); ++r) {
            int column = 0;
            for (std::size_t c = 0; c < rows[r].cells.size() && column < table->columns(); ++c) {
                const CellPlace &place = rows[r].places[c];
                const int last = std::max(column, columnOf(place.right));
                if (place.mergedWithAbove && r > 0) {
                    const QTextTableCell above = table->cellAt(int(r) - 1, column);
                    table->mergeCells(above.row(), above.column(), int(r) - above.row() + 1, above.columnSpan());
                } else {
                    if (last > column)
                        table->mergeCells(int(r), column, 1, last - column + 1);
                    FillCell(table->cellAt(int(r), column), rows[r].cells[c], place);
                }
                column = last + 1;
            }
        }
    }

    void FillCell(QTextTableCell cell, const std::vector<Paragraph> &paragraphs, const CellPlace &place)
    {
        if (place.back.isValid()) {
            QTextCharFormat look = cell.format();
            look.setBackground(place.back);
            cell.setFormat(look);
        }
        QTextCursor cursor = cell.firstCursorPosition();
        bool fresh = true;
        for (const Paragraph &paragraph : paragraphs) {
            Write(cursor, paragraph, fresh);
            fresh = false;
        }
    }

    const Content &FContent;
    QTextDocument &FDocument;
    QTextCursor FCursor;
    std::map<std::pair<int, int>, QTextList *> FLists;
    int FPictures = 0;
};
} // namespace

void BuildDocument(const Content &content, QTextDocument &document)
{
    Builder(content, document).Build();
}
