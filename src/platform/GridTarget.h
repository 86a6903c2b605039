#pragma once

#include <QByteArray>
#include <QString>

// A grid of texts as a query fills it; the string grid is one. Columns and rows count from 0.
class GridTarget
{
public:
    virtual ~GridTarget() = default;

    virtual int ColCount() const = 0;
    virtual int RowCount() const = 0;
    virtual int FixedRows() const = 0;
    virtual void SetColCount(int count) = 0; // both keep the texts of the cells that stay
    virtual void SetRowCount(int count) = 0;

    virtual QString Cell(int column, int row) const = 0;
    virtual void SetCell(int column, int row, const QString &text) = 0;
    virtual void SetCellBytes(int column, int row,
                              const QByteArray &bytes) = 0; // a picture or document behind the text

    virtual int ColWidth(int column) const = 0;
    virtual void SetColWidth(int column, int pixels) = 0;
    virtual int TextWidth(const QString &text) const = 0; // in the grid's font
    virtual bool IsOnForm() const = 0;

    virtual void BeginUpdate() = 0; // no repainting until EndUpdate; calls nest
    virtual void EndUpdate() = 0;
    virtual void DisableForm() = 0; // no mouse and keys for the form around it, until EnableForm
    virtual void EnableForm() = 0;
};
