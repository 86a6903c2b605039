#pragma once
#include "platform/GridTarget.h"
#include <QHash>
#include <QVariant>
#include <vector>

// Rows and columns of texts, each cell with an object behind it when wanted: what a string grid shows, and a table to
// work with where nothing is shown.
class TextTable : public GridTarget
{
public:
    int ColCount() const override { return FColCount; }
    int RowCount() const override { return int(FRows.size()); }
    int FixedRows() const override { return FFixedRows; }
    void SetColCount(int count) override;
    void SetRowCount(int count) override;
    void SetFixedRows(int count) { FFixedRows = count; }

    QString Cell(int column, int row) const override; // empty outside of the table
    void SetCell(int column, int row, const QString &text) override;
    void SetCellBytes(int column, int row, const QByteArray &bytes) override { SetObject(column, row, bytes); }
    QVariant Object(int column, int row) const;
    void SetObject(int column, int row, const QVariant &object);

    // What a row was filled with: edits of its cells don't change that, and it goes where its row goes.
    void KeepAsRead();
    void ForgetRead();
    QString CellAsRead(int column, int row) const;
    bool WasRead(int row) const { return row >= 0 && row < RowCount() && !FRows[std::size_t(row)].read.isEmpty(); }

    void DeleteRow(int row);
    void Clear(); // empties all cells and keeps their number

    // Sorts the rows behind the fixed ones; equal rows keep their order. Numbers, amounts and dates sort by value.
    // Answers the former row number of each row.
    std::vector<int> Sort(int column, bool descending = false);

    int FindRow(int column, const QString &text) const; // behind the fixed rows

    // Comma-separated texts. With quoteAll every value is quoted, else only those that need it.
    QString ToCsv(bool quoteAll = false) const;
    void FromCsv(const QString &text, QChar delimiter = ',');

    int ColWidth(int) const override { return 0; }
    void SetColWidth(int, int) override {}
    int TextWidth(const QString &) const override { return 0; }
    bool IsOnForm() const override { return false; }
    void BeginUpdate() override {}
    void EndUpdate() override {}
    void DisableForm() override {}
    void EnableForm() override {}

private:
    struct Row {
        QStringList texts = {}; // may be shorter than the table is wide
        QStringList read = {};
        QHash<int, QVariant> objects = {};
    };
    int FColCount = 0, FFixedRows = 0;
    std::vector<Row> FRows;
};
