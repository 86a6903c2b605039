#pragma once
#include <QMap>
#include <QTextFormat>
#include <memory>
#include <vector>

// What the reader has understood of a rich text, before it becomes a document.
namespace Rtf
{
struct ListKind {
    QTextListFormat::Style style = QTextListFormat::ListDisc;
};

struct Run {
    QString text;
    QTextCharFormat format;
    QByteArray picture; // in place of the text
    QSizeF pictureSize; // 0: its own
};

struct Paragraph {
    QTextBlockFormat format;
    int list = 0, level = 0; // 0: not an item of a list
    std::vector<Run> runs;
};

struct CellPlace {
    int right = 0; // its right edge
    bool mergedWithAbove = false, border = false;
    QColor back;
};

struct Row {
    int left = 0;
    std::vector<CellPlace> places;
    std::vector<std::vector<Paragraph>> cells;
};

struct Block {
    Paragraph paragraph;
    std::vector<Row> table; // rows, when it is a table
};

struct Content {
    int textWidth = 9360; // of the page, between its margins
    std::vector<Block> blocks;
    QMap<int, QMap<int, QTextListFormat::Style>> lists; // by number and level
};
} // namespace Rtf

void BuildDocument(const Rtf::Content &content, QTextDocument &document);
