#include "platform/forms/PrintPreview.h"
#include "platform/forms/StringGrid.h"
#include <QDateTime>

namespace
{
constexpr double Margin = 12, PixelsPerMillimetre = 96 / 25.4;

class GridPrinter
{
public:
    GridPrinter(const TStringGrid &grid, const TGridPrint &how)
        : FGrid(grid), FHow(how), FPaper(how.Landscape ? Pages::Letter.transposed() : Pages::Letter)
    {
    }

    Pages Print()
    {
        for (int row = FGrid.FixedRows(); row < FGrid.RowCount(); ++row)
            FRows.push_back(row);
        if (FHow.OnlySelected)
            FRows = FGrid.SelectedRows();
        double width = 0;
        for (int column = 0; column < FGrid.ColCount(); ++column)
            width += Width(column);
        const double free = FPaper.width() - 2 * Margin;
        if (FHow.FitToPage && width > free)
            FShrink = free / width;
        FLook.Size = FHeading.Size = 9 * FShrink;
        FHeading.Bold = true;
        FRowHeight = Pages::LineHeight(FLook) + 1.2 * FShrink;

        std::size_t printed = 0;
        do {
            const std::size_t first = printed;
            for (int column = 0; column < FGrid.ColCount();) {
                printed = first;
                column = PrintPage(column, printed);
            }
        } while (printed < FRows.size());
        return std::move(FPages);
    }

private:
    double Width(int column) const { return FGrid.ColWidth(column) / PixelsPerMillimetre * FShrink; }

    // One page from a column and a row on; answers the first column that found no place.
    int PrintPage(int first, std::size_t &row)
    {
        FPages.NewPage(FPaper);
        const double free = FPaper.width() - 2 * Margin, bottom = FPaper.height() - Margin;
        const QString date = QDateTime::currentDateTime().toString("M/d/yyyy h:mm AP");
        FPages.Text(Margin, Margin, FHow.Title, {.Size = 11, .Bold = true}, free - 60, TTextSide::Left, TTextFit::Cut);
        FPages.Text(Margin, Margin + 0.6, QString("%1     Page %2").arg(date).arg(FPages.Count()), {.Size = 9}, free,
                    TTextSide::Right);
        double top = Margin + 8;

        int last = first;
        for (double width = 0; last < FGrid.ColCount(); ++last) {
            width += Width(last);
            if (width > free + 0.3 && last > first)
                break;
        }
        if (FGrid.FixedRows()) {
            PrintRow(first, last, 0, top, true);
            top += FRowHeight;
        }
        for (; row < FRows.size() && top + FRowHeight <= bottom; ++row, top += FRowHeight)
            PrintRow(first, last, FRows[row], top, false);
        return last;
    }

    void PrintRow(int first, int last, int row, double top, bool heading)
    {
        double left = Margin;
        for (int column = first; column < last; ++column) {
            const double width = Width(column);
            if (width <= 0)
                continue;
            const TCellLook look = FGrid.LookOf(column, row);
            const QString text = look.Box == TCellLook::Ticked     ? QString(QChar(0x2713))
                                 : look.Box == TCellLook::Unticked ? QString()
                                                                   : look.Text;
            const TTextSide side = look.Box || look.Alignment & Qt::AlignHCenter ? TTextSide::Center
                                   : look.Alignment & Qt::AlignRight             ? TTextSide::Right
                                                                                 : TTextSide::Left;
            const double gap = 0.8 * FShrink;
            FPages.Text(left + gap, top + gap * 0.75, text, heading ? FHeading : FLook, width - 2 * gap, side,
                        TTextFit::Cut);
            constexpr QRgb gray = qRgb(160, 160, 164);
            if (FHow.Lines)
                FPages.Box({left, top, width, FRowHeight}, 0.13, gray);
            else if (heading)
                FPages.Line(left, top + FRowHeight, left + width, top + FRowHeight, 0.13, gray);
            left += width;
        }
    }

    const TStringGrid &FGrid;
    const TGridPrint &FHow;
    const QSizeF FPaper;
    Pages FPages;
    TTextLook FLook, FHeading;
    double FShrink = 1, FRowHeight = 0;
    std::vector<int> FRows;
};
} // namespace

Pages GridPages(const TStringGrid &grid, const TGridPrint &how)
{
    return GridPrinter(grid, how).Print();
}
