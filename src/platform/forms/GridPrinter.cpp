#include "platform/forms/PrintPreview.h"
#include "platform/forms/StringGrid.h"
#include <QDateTime>
#include <QPainter>
#include <QPrinter>

namespace
{
class GridPrinter
{
public:
    GridPrinter(const TStringGrid &grid, const TGridPrint &how, QPrinter &printer)
        : FGrid(grid), FHow(how), FPrinter(printer), FPainter(&printer)
    {
        // The grid's pixels are 1/96 inch; the page is painted in the same measure.
        FScale = printer.resolution() / 96.0;
        FPage = QRectF(QPointF(), QSizeF(printer.pageRect(QPrinter::DevicePixel).size()) / FScale);
        FFont = grid.font();
        FFont.setPixelSize(QFontInfo(FFont).pixelSize()); // a size in points would be scaled twice
        FBold = FFont;
        FBold.setBold(true);
        const QFontMetricsF metrics(FFont);
        FRowHeight = metrics.height() + 6;
    }

    void Print()
    {
        for (int row = FGrid.FixedRows(); row < FGrid.RowCount(); ++row)
            FRows.push_back(row);
        if (FHow.OnlySelected)
            FRows = FGrid.SelectedRows();
        double width = 0;
        for (int column = 0; column < FGrid.ColCount(); ++column)
            width += FGrid.ColWidth(column);
        if (FHow.FitToPage && width > FPage.width())
            FShrink = FPage.width() / width;
        FPainter.scale(FScale * FShrink, FScale * FShrink);
        FPage.setSize(FPage.size() / FShrink);

        std::size_t printed = 0;
        do {
            const std::size_t first = printed;
            for (int column = 0; column < FGrid.ColCount();) {
                if (FPageNumber)
                    FPrinter.newPage();
                ++FPageNumber;
                printed = first;
                column = PrintPage(column, printed);
            }
        } while (printed < FRows.size());
    }

private:
    // One page from a column and a row on; answers the first column that found no place.
    int PrintPage(int first, std::size_t &row)
    {
        double top = 0;
        FPainter.setFont(FBold);
        FPainter.drawText(QRectF(0, 0, FPage.width(), FRowHeight), Qt::AlignLeft | Qt::AlignVCenter, FHow.Title);
        FPainter.setFont(FFont);
        const QString date = QDateTime::currentDateTime().toString("M/d/yyyy h:mm AP");
        FPainter.drawText(QRectF(0, 0, FPage.width(), FRowHeight), Qt::AlignRight | Qt::AlignVCenter,
                          QString("%1     Page %2").arg(date).arg(FPageNumber));
        top += FRowHeight * 1.5;

        int last = first;
        for (double width = 0; last < FGrid.ColCount(); ++last) {
            width += FGrid.ColWidth(last);
            if (width > FPage.width() + 1 && last > first)
                break;
        }
        if (FGrid.FixedRows()) {
            PrintRow(first, last, 0, top, true);
            top += FRowHeight;
        }
        for (; row < FRows.size() && top + FRowHeight <= FPage.height(); ++row, top += FRowHeight)
            PrintRow(first, last, FRows[row], top, false);
        return last;
    }

    void PrintRow(int first, int last, int row, double top, bool heading)
    {
        double left = 0;
        FPainter.setFont(heading ? FBold : FFont);
        for (int column = first; column < last; ++column) {
            const double width = FGrid.ColWidth(column);
            if (width <= 0)
                continue;
            const QRectF cell(left, top, width, FRowHeight), inside = cell.adjusted(3, 0, -3, 0);
            const TCellLook look = FGrid.LookOf(column, row);
            const QString text = look.Box == TCellLook::Ticked     ? QString(QChar(0x2713))
                                 : look.Box == TCellLook::Unticked ? QString()
                                                                   : look.Text;
            FPainter.drawText(inside, int((look.Box ? Qt::AlignHCenter : look.Alignment) | Qt::AlignVCenter),
                              FPainter.fontMetrics().elidedText(text, Qt::ElideRight, int(inside.width())));
            FPainter.setPen(QPen(Qt::gray, 0.5));
            if (FHow.Lines)
                FPainter.drawRect(cell);
            else if (heading)
                FPainter.drawLine(cell.bottomLeft(), cell.bottomRight());
            FPainter.setPen(Qt::black);
            left += width;
        }
    }

    const TStringGrid &FGrid;
    const TGridPrint &FHow;
    QPrinter &FPrinter;
    QPainter FPainter;
    QFont FFont, FBold;
    QRectF FPage;
    double FScale = 1, FShrink = 1, FRowHeight = 0;
    std::vector<int> FRows;
    int FPageNumber = 0;
};
} // namespace

void PaintGrid(const TStringGrid &grid, const TGridPrint &how, QPrinter &printer)
{
    GridPrinter(grid, how, printer).Print();
}
