#pragma once

#include "foundation/values/Decimal.h"
#include "platform/Exception.h"
#include "platform/TextTable.h"

#include <QDate>
#include <vector>

// A label that a customer's layout has in a row of its own.
struct TExcelColumn {
    const char *Name;
    int Row;
    bool MatchLen = false; // the cell need only begin with it
};

QDate WeekDate(const QString &cell); // raises an error when it is none; without a year it is near today
// "2026-12-27", "12-27-2026", "12/27/2026 00:00:00", "Dec 27, 2026" and "27-Dec-26" are the same day. Any other text
// stays.
QString DateMonthFirst(const QString &text);

// A worksheet or a CSV file. Its cells are found by the labels of a row; rows and columns count from 0.
class ImportSheet : public TextTable
{
public:
    void TidyCells(); // as the layouts read them: in one line, a date as month, day and year
    bool HasLabels(const std::vector<TExcelColumn> &labels) const;
    bool IsRowEmpty(int row) const;

    int GridLabelCol(const QString &label, int labelRow) const;                   // -1: none
    QString GridValueBelowRow(int row, const QString &label, int labelRow) const; // raises Exception without the label
    QString GridValueSameRow(int row, int columnsToTheRight, const QString &label) const; // the same
    int GridLastValidRow(const QString &label, int labelRow, int offset) const; // with a text below the label; -1: none
    int GridRowLabelExists(int firstRow, const QString &label) const;           // -1: none
    bool ColumnExists(const TExcelColumn &label, int index) const;
};

// The number that a cell says, as people write it: "$1,234.50", "(12)", "38:30"; 0 for an empty one. Anything else
// raises EConvertError: nobody's hours are left out without a word.
Decimal CellNumber(const QString &cell);
