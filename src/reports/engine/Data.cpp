#include "reports/engine/Data.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "reports/engine/DbaseFile.h"

#include <algorithm>
#include <numeric>
#include <sql.h>
#include <sqlext.h>

namespace
{
Value::Kind KindOf(const TRow &row, int column)
{
    if (row.IsMoney(column))
        return Value::Money;
    switch (row.GetColumnType(column)) {
    case SQL_BIT:
        return Value::YesNo;
    case SQL_TINYINT:
    case SQL_SMALLINT:
    case SQL_INTEGER:
    case SQL_BIGINT:
    case SQL_DECIMAL:
    case SQL_NUMERIC:
    case SQL_REAL:
    case SQL_FLOAT:
    case SQL_DOUBLE:
        return Value::Number;
    case SQL_DATE:
    case SQL_TIMESTAMP:
        return Value::Moment;
    default:
        return Value::Text;
    }
}
} // namespace

ReportRows ReportRows::Read(TJexDatabase &database, const QString &statement)
{
    ReportRows rows;
    TRow row(database);
    row.ReadEarly();
    row.InitializeSQL(statement);
    for (int column = 1; column <= row.ColumnCount(); ++column) {
        rows.FNames << row.GetColumnName(column);
        rows.FKinds.push_back(KindOf(row, column));
    }
    while (row.MoveNext())
        for (int column = 1; column <= row.ColumnCount(); ++column) {
            QString text = row.IsNull(column) ? QString() : row.GetColumnData(column);
            if (text.isNull() && !row.IsNull(column))
                text = QLatin1StringView("");
            rows.FCells.push_back(std::move(text));
        }
    row.Finish();
    return rows;
}

ReportRows ReportRows::ReadDbf(const QString &fileName)
{
    ReportRows rows;
    TXBase table(fileName);
    for (int field = 1; field <= table.FieldCount(); ++field) {
        rows.FNames << table.Field(field).Name;
        rows.FKinds.push_back(table.Field(field).Type == 'N' ? Value::Number : Value::Text);
    }
    for (int record = 1; record <= table.RecordCount(); ++record) {
        table.Go(record);
        for (int field = 1; !table.Deleted() && field <= table.FieldCount(); ++field) {
            const QString text = table.FieldByNumber(field);
            rows.FCells.push_back(text.isEmpty() && table.Field(field).Type == 'N' ? QString()
                                                                                   : QLatin1StringView("") + text);
        }
    }
    return rows;
}

int ReportRows::Column(const QString &name) const
{
    const auto found = std::find_if(FNames.begin(), FNames.end(),
                                    [&](const QString &n) { return n.compare(name, Qt::CaseInsensitive) == 0; });
    return found == FNames.end() ? -1 : int(found - FNames.begin());
}

void ReportRows::Arrange(const std::vector<int> &rows)
{
    const size_t width = size_t(FNames.size());
    std::vector<QString> cells;
    cells.reserve(rows.size() * width);
    for (const int row : rows)
        for (size_t column = 0; column < width; ++column)
            cells.push_back(std::move(FCells[size_t(row) * width + column]));
    FCells = std::move(cells);
}

void ReportRows::Keep(const std::function<bool(int)> &wanted)
{
    std::vector<int> rows;
    for (int row = 0; row < Count(); ++row)
        if (wanted(row))
            rows.push_back(row);
    if (int(rows.size()) < Count())
        Arrange(rows);
}

void ReportRows::SortBy(const QStringList &fields)
{
    std::vector<int> rows(static_cast<size_t>(Count()));
    std::iota(rows.begin(), rows.end(), 0);
    for (auto field = fields.rbegin(); field != fields.rend(); ++field) {
        const int column = Column(field->section(u' ', 0, 0));
        const bool down = field->endsWith(QStringLiteral(" DESC"));
        if (column < 0)
            continue;
        std::vector<Value> keys;
        for (int row = 0; row < Count(); ++row)
            keys.push_back(At(row, column));
        std::stable_sort(rows.begin(), rows.end(), [&](int a, int b) {
            const Value &x = keys[size_t(down ? b : a)], &y = keys[size_t(down ? a : b)];
            if (x.IsMissing() || y.IsMissing())
                return x.IsMissing() && !y.IsMissing();
            if (x.What == Value::Moment)
                return x.When < y.When;
            return x.IsFigure() ? x.Figure < y.Figure : x.Letters.compare(y.Letters, Qt::CaseInsensitive) < 0;
        });
    }
    Arrange(rows);
}

void ReportRows::FindBy(int column)
{
    FIndex.clear();
    for (int row = 0; row < Count(); ++row)
        FIndex[Cell(row, column)].push_back(row);
}

const std::vector<int> &ReportRows::RowsOf(const QString &key) const
{
    static const std::vector<int> none;
    const auto found = FIndex.find(key);
    return found == FIndex.end() ? none : found.value();
}
