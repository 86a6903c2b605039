#pragma once
#include <QString>
#include <functional>

class QPrinter;
class TStringGrid;

// Shows what a painting routine prints, page by page; the user prints it from there. The routine is called for the
// preview and again for the printer.
struct TPrintJob {
    QString Title;
    bool Landscape = false;
    std::function<void(QPrinter &printer)> Paint;
};
void ShowPrintPreview(const TPrintJob &job);
bool PrintNow(const TPrintJob &job); // asks for the printer; false when cancelled

// How a grid is printed: all its shown columns, headings on every page.
struct TGridPrint {
    QString Title;
    bool OnlySelected = false;
    bool FitToPage = true; // shrinks it to the page's width; else columns that don't fit follow on further pages
    bool Lines = true;     // without lines the headings are underlined
};
void PaintGrid(const TStringGrid &grid, const TGridPrint &how, QPrinter &printer);
