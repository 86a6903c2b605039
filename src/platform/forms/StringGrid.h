#pragma once
#include "platform/TextTable.h"
#include <QTableView>
#include <functional>
#include <vector>

class GridModel;

// How a cell is drawn. It comes filled from the grid's own settings; OnCellLook may change any of it.
struct TCellLook {
    QString Text;
    QColor Back, Fore;
    Qt::Alignment Alignment = Qt::AlignLeft;
    bool Bold = false;
    enum { NoBox, Unticked, Ticked } Box = NoBox; // a tick box in place of the text
    QIcon Picture;                                // in place of the text
};

// Rows and columns of texts. Both count from 0; with one fixed row, as by default, row 0 is the heading and data begin
// at row 1. Quick with 100,000 rows: fill it between BeginUpdate and EndUpdate.
class TStringGrid : public QTableView, public GridTarget
{
public:
    explicit TStringGrid(QWidget *parent = nullptr);
    ~TStringGrid() override;

    // ---- Cells
    int ColCount() const override { return FTable.ColCount(); }
    int RowCount() const override { return FTable.RowCount(); }
    int FixedRows() const override { return FTable.FixedRows(); }
    void SetColCount(int count) override;
    void SetRowCount(int count) override;
    void SetFixedRows(int count); // 0 or 1

    QString Cell(int column, int row) const override { return FTable.Cell(column, row); }
    void SetCell(int column, int row, const QString &text) override;
    QVariant Object(int column, int row) const { return FTable.Object(column, row); }
    void SetObject(int column, int row, const QVariant &object) { FTable.SetObject(column, row, object); }
    void SetCellBytes(int column, int row, const QByteArray &bytes) override { SetObject(column, row, bytes); }
    void SetRowTexts(int row, const QStringList &texts);
    int AddRow(const QStringList &texts = {}); // its number
    void DeleteRow(int row);
    void Clear(); // empties all cells and keeps their number
    const TextTable &Table() const { return FTable; }
    void KeepAsRead() { FTable.KeepAsRead(); } // see Table().CellAsRead
    void ForgetRead() { FTable.ForgetRead(); }

    // Nothing is repainted, and the view isn't told of new rows, until EndUpdate. Calls nest.
    void BeginUpdate() override { ++FUpdating; }
    void EndUpdate() override;
    void ShowSoFar(); // what is there in the midst of an update

    // ---- The current cell
    int Row() const; // -1 when there is none
    int Col() const;
    void SetRow(int row);
    void SetRowCol(int row, int column);
    int TopRow() const;
    void SetTopRow(int row);
    int LeftCol() const;
    void SetLeftCol(int column);
    void CenterRow(int row);
    void SetMultiSelect(bool on);
    std::vector<int> SelectedRows() const;              // from the top
    void SetSelectedRows(const std::vector<int> &rows); // the current row is one of them then
    void SetRowSelect(bool on);                         // whole rows (the default) or single cells
    bool RowSelect() const { return FRowSelect; }
    void SetRightClickSelects(bool on) { FRightClickSelects = on; }

    // ---- Columns
    int ColWidth(int column) const override; // 0 when hidden
    void SetColWidth(int column, int pixels) override;
    bool ColHidden(int column) const { return ColWidth(column) == 0; }
    void SetColHidden(int column, bool hidden);
    void SetColAlignment(int column, Qt::Alignment alignment);
    // "1" ticked, "NOCHECK" without a box, anything else unticked; an empty cell too, unless only filled ones have
    // boxes.
    void SetColCheck(int column, bool on, bool onlyFilled = false);
    bool HasBox(int column, int row) const;   // a tick box, when it is such a column
    bool MayTick(int column, int row) const;  // the user may, and so its tick is what he has chosen
    void SetColTickable(int column, bool on); // false: its boxes only show
    void SetColEditable(int column, bool on);
    void SetStretchLast(bool on);                               // the last shown column fills the grid (the default)
    void FitColumn(int column, int extra = 10, int widest = 0); // widest 0: a third of the screen
    void FitColumns(int extra = 10);
    int TextWidth(const QString &text) const override;
    int FindRow(int column, const QString &text) const { return FTable.FindRow(column, text); }

    // ---- Order
    void SortBy(int column, bool descending = false);      // by value; the current row stays current
    void SetSortMark(int column, bool descending = false); // only shows the arrow; -1: none
    int SortColumn() const { return FSortColumn; }
    bool SortDescending() const { return FSortDescending; }
    void SetAutoSort(bool on) { FAutoSort = on; } // a click on a heading sorts

    // ---- Look
    void SetRowColors(const QColor &odd, const QColor &even); // odd: rows 1, 3, 5 ...; the empty part goes on with them
    void SetRowHeight(int pixels);                            // of all rows
    int RowHeight() const;
    void SetLines(bool on); // between the cells

    TCellLook LookOf(int column, int row) const; // how a cell looks now
    // ---- Places
    struct TCell {
        int Column, Row; // -1, -1: none
    };
    TCell CellAt(const QPoint &position) const; // in the grid's coordinates; the heading is row 0
    QRect CellRect(int column, int row) const;  // in the grid's coordinates

    // ---- Events
    std::function<void()> OnClick; // the current cell was clicked or has changed by a key
    std::function<void()> OnDblClick;
    std::function<void(int column, int row, bool &can)> OnSelectCell;
    std::function<void(int column, int row, TCellLook &look)> OnCellLook;
    std::function<void(int column, int row, bool ticked)> OnCheckClick;
    std::function<void(int column)> OnHeadingClick;
    std::function<void(int column, int width)> OnColumnSized;                             // by dragging
    std::function<void(int column, int row, const QPoint &globalPosition)> OnContextMenu; // row 0: the heading
    std::function<void(int column, int row, Qt::MouseButton button, const QPoint &position)> OnMouseDown, OnMouseUp;
    std::function<void(int column, int row, const QPoint &position)> OnMouseMove;
    std::function<void(int &key, Qt::KeyboardModifiers shift)>
        OnKeyDown;                                                 // also while a cell is edited; key = 0: done with it
    std::function<void(int column, int row, bool &can)> OnCanEdit; // for single cells of editable columns
    std::function<void(int column, int row, QString &text)> OnEdited; // may change the text; throw to refuse it

    void EditCell(int column, int row);
    bool EndEdit(); // writes what is being typed
    // What Enter and Tab do after an edit: the next row of the column, from the last to the first (the default), or the
    // next editable cell to the right.
    void SetEnterMovesDown(bool on) { FEnterMovesDown = on; }

    // ---- For queries that fill the grid
    bool IsOnForm() const override;
    void DisableForm() override;
    void EnableForm() override;

protected:
    void keyPressEvent(QKeyEvent *event) override;
    bool KeyDown(QKeyEvent *event); // true when OnKeyDown has dealt with it
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void changeEvent(QEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void currentChanged(const QModelIndex &current, const QModelIndex &previous) override;
    void closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    friend class GridModel;
    friend class GridCellPainter;
    struct Column {
        int width = 80;
        bool hidden = false, check = false, onlyFilled = false, editable = false, tickable = true;
        Qt::Alignment alignment = Qt::AlignLeft;
    };
    QColor RowBack(int row) const;
    int HeadRows() const { return std::min(FTable.FixedRows(), 1); } // rows that the view's heading shows
    QModelIndex IndexOf(int column, int row) const;
    void ApplyWidth(int column);
    int LastShownColumn() const;
    void FillWithLast();
    void ToggleCheck(int column, int row);
    void MoveAfterEdit(bool back);
    void ShowCounts(); // tells the view how many rows and columns there are

    TextTable FTable;
    GridModel *FModel;
    std::vector<Column> FColumns;
    QColor FOdd, FEven, FCurrent;
    mutable std::vector<int> FCharWidths;
    int FUpdating = 0, FShownRows = 0, FShownColumns = 0;
    int FSortColumn = -1, FDraggedColumn = -1;
    bool FSortDescending = false, FRowSelect = true, FRightClickSelects = true, FAutoSort = false;
    bool FEnterMovesDown = true, FStretchLast = true, FApplying = false, FFormBlocked = false;
};
