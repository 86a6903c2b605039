#include "foundation/database/Database.h"
#include "foundation/database/Row.h"

#include <algorithm>

// --- Names with values ---

QString NameValues::Value(const QString &name) const
{
    for (const auto &[itsName, value] : FItems)
        if (itsName.compare(name, Qt::CaseInsensitive) == 0)
            return value;
    return {};
}

void NameValues::Set(const QString &name, const QString &value)
{
    const auto found = std::ranges::find_if(
        FItems, [&](const auto &item) { return item.first.compare(name, Qt::CaseInsensitive) == 0; });
    if (value.isEmpty()) {
        if (found != FItems.end())
            FItems.erase(found);
    } else if (found != FItems.end()) {
        found->second = value;
    } else {
        FItems.emplace_back(name, value);
    }
}

QStringList NameValues::Lines() const
{
    QStringList lines;
    for (const auto &[name, value] : FItems)
        lines << name + u'=' + value;
    return lines;
}

// --- Rows with names ---

void TJexDatabase::ForEachRow(const QString &statement, const std::function<void(const TNamedRow &)> &work)
{
    std::optional<TNamedRow> named;
    EachRow(statement, 32, false, [&](const TRow &row) {
        if (!named)
            named.emplace(row);
        named->Read(row);
        work(*named);
    });
}

std::vector<TNamedRow> TJexDatabase::Rows(const QString &statement)
{
    std::vector<TNamedRow> rows;
    ForEachRow(statement, [&](const TNamedRow &row) { rows.push_back(row); });
    return rows;
}

TNamedRow TJexDatabase::Row(const QString &statement)
{
    TRow row(*this, 33);
    row.InitializeSQL(statement);
    while (row.ColumnCount() == 0 && row.MoreResults())
        ;
    TNamedRow first(row);
    if (row.MoveNext())
        first.Read(row);
    row.Finish();
    return first;
}

// --- Lists ---

// Calls the work for every row of the first result that has columns, or of all results.
void TJexDatabase::EachRow(const QString &statement, int callerId, bool allResults,
                           const std::function<void(const TRow &)> &work)
{
    TRow row(*this, callerId);
    row.InitializeSQL(statement);
    bool more = true;
    while (more) {
        const bool hasRows = row.ColumnCount() > 0;
        while (row.MoveNext())
            work(row);
        more = row.MoreResults() && (allResults || !hasRows);
    }
    row.Finish();
}

QStringList TJexDatabase::GetNColumnsToList(const QString &statement)
{
    QStringList list;
    EachRow(statement, 6, false, [&](const TRow &row) { list << row.GetColumnsData(); });
    return list;
}

QStringList TJexDatabase::GetNColumnsToListACH(const QString &statement)
{
    QStringList list;
    EachRow(statement, 7, false, [&](const TRow &row) {
        for (int column = 1; column <= row.ColumnCount(); ++column)
            list << row.GetColumnDataWithSpacing(column);
    });
    return list;
}

QStringList TJexDatabase::GetSpecNRowSetsToList(const QString &statement)
{
    QStringList list;
    EachRow(statement, 31, true, [&](const TRow &row) { list << row.GetColumnsData(); });
    return list;
}

QStringList TJexDatabase::GetNRowSetsToList(const QString &statement)
{
    QStringList list;
    EachRow(statement, 8, true, [&](const TRow &row) {
        QString line;
        for (int column = 1; column <= row.ColumnCount(); ++column)
            line += row.GetColumnDataPad(column) + u' ';
        list << line;
    });
    return list;
}

QStringList TJexDatabase::GetNRowANDColToList(const QString &statement, QChar delimiter)
{
    QStringList list;
    EachRow(statement, 10, false, [&](const TRow &row) {
        QString line;
        for (int column = 1; column <= row.ColumnCount(); ++column)
            line += row.GetColumnData(column) + delimiter;
        list << line;
    });
    return list;
}

QStringList TJexDatabase::GetOneColumn(const QString &statement, int column, bool keepSpacing)
{
    QStringList list;
    EachRow(statement, 12, false, [&](const TRow &row) {
        list << (keepSpacing ? row.GetColumnDataWithSpacing(column) : row.GetColumnData(column));
    });
    return list;
}

QList<QStringList> TJexDatabase::GetRows(const QString &statement)
{
    QList<QStringList> rows;
    EachRow(statement, 23, false, [&](const TRow &row) { rows << row.GetColumnsData(); });
    return rows;
}

QStringList TJexDatabase::GetArrayString(const QString &statement)
{
    QStringList list;
    WithHistoryCopy(statement, [&] {
        TRow row(*this, 25);
        row.InitializeSQL(statement);
        while (row.ColumnCount() == 0 && row.MoreResults())
            ;
        const int columns = row.ColumnCount();
        if (row.MoveNext())
            list << row.GetColumnsData();
        else
            list.resize(columns, QStringLiteral(""));
        row.Finish();
    });
    return list;
}

NameValues TJexDatabase::GetNameValuesToList(const QString &statement, bool twoColumns)
{
    NameValues values;
    EachRow(statement, 5, false, [&](const TRow &row) {
        if (twoColumns)
            values.Set(row.GetColumnData(1), row.GetColumnData(2));
        else
            for (int column = 2; column <= row.ColumnCount(); ++column)
                values.Set(row.GetColumnName(column), row.GetColumnData(column));
    });
    return values;
}

QByteArray TJexDatabase::GetBlobColumn(const QString &statement)
{
    QByteArray blob;
    EachRow(statement, 13, false, [&](const TRow &row) { blob = row.GetColumnBlob(1); });
    return blob;
}
