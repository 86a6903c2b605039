#pragma once
#include <QByteArray>
#include <QStringList>

class QTextDocument;

// The paper that a text was laid out for, in twentieths of a point.
struct RtfPage {
    int Width = 12240, Height = 15840;
    int Left = 1440, Right = 1440, Top = 1440, Bottom = 1440;
};

struct RtfResult {
    RtfPage Page;
    // What the document can't hold as it was: "headers and footers", "text boxes" ... Their text is there all the same.
    QStringList Losses;
};

bool IsRtf(const QByteArray &text);

// Reads rich text into a document: fonts, sizes, colours, bold, italic, underline, alignment, indents, tabs, lists,
// tables, pictures and links. Whatever it doesn't know is left out, its text is not.
RtfResult ReadRtf(const QByteArray &rtf, QTextDocument &document);

// Its text alone: for searching.
QString RtfToPlainText(const QByteArray &rtf);
