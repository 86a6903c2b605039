#pragma once

#include "reports/engine/Formula.h"

#include <QHash>

class TJexDatabase;

// The rows of a statement, kept as the texts in which they came: a value is read when it is asked for.
class ReportRows
{
public:
    // The first rows of the statement; columns are known also when there are none.
    static ReportRows Read(TJexDatabase &database, const QString &statement);

    static ReportRows ReadDbf(const QString &fileName);

    int Count() const { return FNames.isEmpty() ? 0 : int(FCells.size()) / int(FNames.size()); }
    const QStringList &Names() const { return FNames; }
    int Column(const QString &name) const; // -1: none
    Value::Kind Kind(int column) const { return FKinds[size_t(column)]; }
    const QString &Cell(int row, int column) const
    {
        return FCells[size_t(row) * size_t(FNames.size()) + size_t(column)];
    }
    Value At(int row, int column) const { return Value::Read(Cell(row, column), Kind(column)); }
    void Keep(const std::function<bool(int row)> &wanted);
    void SortBy(const QStringList &fields); // "Name", "Amount DESC"; rows that are equal stay in their order

    void FindBy(int column); // makes RowsOf fast
    const std::vector<int> &RowsOf(const QString &key) const;

private:
    void Arrange(const std::vector<int> &rows);
    QStringList FNames;
    std::vector<Value::Kind> FKinds;
    std::vector<QString> FCells; // a null text is NULL
    QHash<QString, std::vector<int>> FIndex;
};
