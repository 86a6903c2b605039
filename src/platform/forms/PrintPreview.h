#pragma once
#include "platform/forms/Pages.h"
#include <QString>
#include <functional>
#include <memory>

class QPrinterInfo;

class QPrinter;
class TForm;
class TStringGrid;

// Stands among the printers: the pages go to a file that the user names.
inline const char PdfFile[] = "PDF file";

// Finished pages and what is to happen with them.
struct TPrintJob {
    QString Title;
    std::shared_ptr<const Pages> Document;
    QString Printer = {}; // chosen beforehand; empty: the usual one
    bool MaySave = true;  // as PDF
    bool Modal = false;   // the preview has to be closed before anything else
    bool IsPart = false;  // cancelled before all pages were there: these can only be looked at
    int Copies = 1;       // proposed to who prints
    // The pages as they leave a printer, when some are wanted several times. A PDF has each of them once.
    std::vector<int> OnPaper = {};
    // These pages have reached a printer or a file. A preview alone never calls it.
    std::function<void(int first, int last)> Done = {};
};

// Shows the pages; the user prints or saves them from there. The window lives on by itself, unless it is modal.
TForm *ShowPrintPreview(const TPrintJob &job);
// Prints at once, or lets the user choose printer, pages and copies first. False when nothing was printed; why is told.
bool PrintNow(const TPrintJob &job, bool ask = true);

// Makes the printer ready, asking the user or not; false when there is none, or none was chosen. Tests print to a file.
extern std::function<bool(QPrinter &printer, bool ask)> ChoosePrinter;

// The printer that is offered and used unless another one is asked for: the one chosen in the set-up, for this run of
// the program, else the system's.
QPrinterInfo UsualPrinter();
void SetUpPrinter();
void UsePrinter(const QString &name); // from now on

// How a grid is printed: all its shown columns, headings on every page.
struct TGridPrint {
    QString Title;
    bool OnlySelected = false;
    bool FitToPage = true; // shrinks it to the page's width; else columns that don't fit follow on further pages
    bool Lines = true;     // without lines the headings are underlined
    bool Landscape = false;
};
Pages GridPages(const TStringGrid &grid, const TGridPrint &how);
