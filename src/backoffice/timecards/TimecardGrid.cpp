#include "backoffice/timecards/TimecardGrid.h"

#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"

#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QVBoxLayout>

using Column = TimecardColumn;
using Way = TTimecardLines::Way;

namespace
{
const QColor CanBeEntered(255, 251, 240), Fixed(223, 219, 208);

bool IsAmount(int column)
{
    return column >= int(Column::PayUnits);
}

// Units and rates to their last place: they are multiplied.
QString Text(const Currency &value, Column column)
{
    return column < Column::PayExtended ? FormatNumber(",0.00##", value) : JexFormatCurr(value);
}
} // namespace

TTimecardGrid::TTimecardGrid(QWidget *parent) : QWidget(parent), DisplayGrid(new TStringGrid(this))
{
    const int totals = fontMetrics().height() + Scaled(8, this);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, totals);
    layout->addWidget(DisplayGrid);
    setFocusProxy(DisplayGrid);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);

    DisplayGrid->SetRowSelect(false);
    DisplayGrid->SetFixedRows(1);
    DisplayGrid->SetColCount(int(Column::Discount) + 1);
    DisplayGrid->SetStretchLast(false);
    DisplayGrid->SetLines(true);
    for (int column = 0; column < DisplayGrid->ColCount(); ++column) {
        DisplayGrid->SetColAlignment(column, IsAmount(column) ? Qt::AlignRight : Qt::AlignLeft);
        DisplayGrid->SetColEditable(column, column >= int(Column::PayUnits) && column <= int(Column::BillRate));
    }
    DisplayGrid->OnCanEdit = [this](int column, int row, bool &can) {
        can = FLines && FLines->CanEnter({row - 1, Column(column)});
    };
    DisplayGrid->OnCellLook = [this](int column, int row, TCellLook &look) {
        if (!FLines || row < 1 || !IsAmount(column))
            return;
        look.Back = FLines->CanEnter({row - 1, Column(column)}) ? CanBeEntered : Fixed;
        look.Fore = palette().color(QPalette::Text);
        const bool isFixedUnit = FLines->Lines[std::size_t(row - 1)].IsFlat &&
                                 (column == int(Column::PayUnits) || column == int(Column::BillUnits));
        look.Bold = look.Text != u"0.00" && !isFixedUnit;
    };
    DisplayGrid->OnEdited = [this](int column, int row, QString &text) { Take(column, row, text); };
    DisplayGrid->OnKeyDown = [this](int &key, Qt::KeyboardModifiers shift) { KeyDown(key, shift); };
    DisplayGrid->OnSelectCell = [this](int, int, bool &) { Fire(OnChanged); };
    DisplayGrid->OnContextMenu = [this](int, int row, const QPoint &place) {
        if (FLines && row >= 1 && row <= int(FLines->Lines.size()))
            Fire(OnMenu, FLines->Lines[std::size_t(row - 1)], place);
    };
    const auto repaint = [this] { update(); };
    connect(DisplayGrid->horizontalHeader(), &QHeaderView::sectionResized, this, repaint);
    connect(DisplayGrid->horizontalScrollBar(), &QScrollBar::valueChanged, this, repaint);
}

void TTimecardGrid::ShowLines(TTimecardLines &lines, Kind kind)
{
    FLines = &lines;
    FKind = kind;
    const bool career = kind == Kind::Career;
    const QString pay = kind == Kind::Vendor ? "Vendor" : "Pay";
    const struct {
        QString Heading;
        int Width;
    } columns[] = {{career ? "Bill Code" : "Pay / Bill Code", 105},
                   {"Description", career ? 310 : 180},
                   {pay + " Units", career ? 0 : 80},
                   {pay + " Rate", career ? 0 : 80},
                   {"Bill Units", 80},
                   {"Bill Rate", 80},
                   {pay + " Extended", career ? 0 : 105},
                   {"Bill Extended", career ? 150 : 100},
                   {"Discount", 80}};
    DisplayGrid->BeginUpdate();
    DisplayGrid->SetRowCount(1 + int(lines.Lines.size()));
    for (int column = 0; column < int(std::size(columns)); ++column) {
        DisplayGrid->SetCell(column, 0, columns[column].Heading);
        DisplayGrid->SetColHidden(column, columns[column].Width == 0);
        if (columns[column].Width > 0)
            DisplayGrid->SetColWidth(column, Scaled(columns[column].Width, this));
    }
    for (int row = 1; row <= int(lines.Lines.size()); ++row) {
        const TTimecardLine &line = lines.Lines[std::size_t(row - 1)];
        DisplayGrid->SetCell(int(Column::Code), row, line.Code);
        DisplayGrid->SetCell(int(Column::Description), row, line.Description);
    }
    Refresh();
    DisplayGrid->EndUpdate();
    resizeEvent(nullptr);
}

void TTimecardGrid::Refresh()
{
    FSums = FLines->Recompute();
    for (int row = 1; row <= int(FLines->Lines.size()); ++row)
        for (int column = int(Column::PayUnits); column <= int(Column::Discount); ++column)
            DisplayGrid->SetCell(column, row,
                                 Text(FLines->Lines[std::size_t(row - 1)].Cell(Column(column)), Column(column)));
    update();
}

// The descriptions take what the amounts leave.
void TTimecardGrid::resizeEvent(QResizeEvent *)
{
    int others = DisplayGrid->verticalScrollBar()->sizeHint().width() + 2 * DisplayGrid->frameWidth();
    for (int column = 0; column < DisplayGrid->ColCount(); ++column)
        others += column == int(Column::Description) ? 0 : DisplayGrid->ColWidth(column);
    DisplayGrid->SetColWidth(int(Column::Description), std::max(Scaled(140, this), DisplayGrid->width() - others));
}

// ---- Entry

const TTimecardLine *TTimecardGrid::CurrentLine() const
{
    const int line = DisplayGrid->Row() - 1;
    return FLines && line >= 0 && line < int(FLines->Lines.size()) ? &FLines->Lines[std::size_t(line)] : nullptr;
}

TTimecardLines::Place TTimecardGrid::Current() const
{
    return {DisplayGrid->Row() - 1, Column(DisplayGrid->Col())};
}

void TTimecardGrid::GoTo(const TTimecardLines::Place &place)
{
    DisplayGrid->SetRowCol(place.Line + 1, int(place.Column));
}

void TTimecardGrid::EnterGrid()
{
    if (!FLines)
        return;
    TTimecardLines::Place first = FLines->First();
    if (FKind == Kind::Career) // the fee
        for (int line = int(FLines->Lines.size()) - 1; line >= 0; --line)
            if (const TTimecardLines::Place fee{line, Column::BillRate};
                !FLines->Lines[std::size_t(line)].BillRate.IsZero() && FLines->CanEnter(fee))
                first = fee;
    GoTo(first);
    DisplayGrid->setFocus();
}

bool TTimecardGrid::FinishEntry()
{
    DisplayGrid->EndEdit();
    return !std::exchange(FRefused, false);
}

void TTimecardGrid::Take(int column, int row, QString &text)
{
    const TTimecardLines::Place place{row - 1, Column(column)};
    const bool isUnits = place.Column == Column::PayUnits || place.Column == Column::BillUnits;
    const std::optional<Decimal> value = isUnits ? ReadHours(text) : ReadNumber(text);
    QString refused;
    if (!value)
        refused = isUnits ? "\"%1\" is not a number. Please enter hours as 38.5 or 38:30." : "\"%1\" is not an amount.";
    else if (text != Text(FLines->Lines[std::size_t(place.Line)].Cell(place.Column), place.Column))
        refused = FLines->Enter(place, Currency(*value));
    FRefused = !value;
    if (!refused.isEmpty())
        ShowMessageBox({.Text = value ? refused : refused.arg(text.trimmed()), .Type = TMsgType::Error});
    Refresh();
    text = DisplayGrid->Cell(column, row);
    Fire(OnChanged);
}

void TTimecardGrid::KeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (!FLines || FLines->Lines.empty() || (shift & ~(Qt::KeypadModifier | Qt::ShiftModifier)))
        return;
    const auto go = [&](Way way, int lines, int columns) {
        key = 0;
        if (!FinishEntry())
            return;
        const TTimecardLines::Place at = Current();
        GoTo(FLines->Nearest({at.Line + lines, Column(int(at.Column) + columns)}, way));
    };
    switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter: {
        key = 0;
        if (!FinishEntry())
            return;
        const TTimecardLines::Place at = Current();
        if (at.Line + 1 < int(FLines->Lines.size())) {
            const TTimecardLines::Place next = FLines->Nearest({at.Line + 1, at.Column}, Way::Down);
            if (next.Line > at.Line)
                return GoTo(next);
        }
        const int column = int(at.Column) + 1;
        return GoTo(
            FLines->Nearest({0, column > int(Column::BillRate) ? Column::PayUnits : Column(column)}, Way::Right));
    }
    case Qt::Key_Down:
        return go(Way::Down, 1, 0);
    case Qt::Key_Up:
        return go(Way::Up, -1, 0);
    case Qt::Key_Right:
        return go(Way::Right, 0, 1);
    case Qt::Key_Left:
        return go(Way::Left, 0, -1);
    case Qt::Key_Tab:
    case Qt::Key_Backtab: // in and out like any other control
        key = 0;
        DisplayGrid->EndEdit();
        shift &Qt::ShiftModifier ? focusPreviousChild() : focusNextChild();
        return;
    default:
        return;
    }
}

// ---- Totals

void TTimecardGrid::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    QFont bold = font();
    bold.setBold(true);
    painter.setFont(bold);
    const QHeaderView *heading = DisplayGrid->horizontalHeader();
    const int top = DisplayGrid->geometry().bottom() + 1, left = DisplayGrid->frameWidth();
    const auto write = [&](Column column, const QString &text, Qt::Alignment alignment) {
        const int section = int(column);
        if (!DisplayGrid->ColHidden(section))
            painter.drawText(QRect(left + heading->sectionViewportPosition(section), top,
                                   heading->sectionSize(section) - GridFigureMargin, height() - top),
                             int(alignment | Qt::AlignVCenter), text);
    };
    if (!FLines)
        return;
    write(Column::Description, "Total", Qt::AlignRight);
    for (const auto &[column, sum] : {std::pair(Column::PayUnits, FSums.PayUnits),
                                      {Column::BillUnits, FSums.BillUnits},
                                      {Column::PayExtended, FSums.PayExtended},
                                      {Column::BillExtended, FSums.BillExtended},
                                      {Column::Discount, FSums.Discount}})
        write(column, Text(sum, column), Qt::AlignRight);
}
