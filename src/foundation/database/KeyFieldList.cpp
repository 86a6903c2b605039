#include "foundation/database/KeyFieldList.h"

#include "foundation/values/TextLib.h"
#include "platform/GridTarget.h"

#include <algorithm>

namespace
{

// What a person reads of an SQL literal.
QString PlainText(const QString &literal)
{
    const QString text = literal.trimmed();
    return text.compare(QLatin1String("NULL"), Qt::CaseInsensitive) == 0 ? QString() : Unquoted(text).trimmed();
}

int ColumnOf(const GridTarget &grid, const QString &name)
{
    for (int column = grid.ColCount() - 1; column > 0; --column) // of equal headings the last one counts
        if (grid.Cell(column, 0).compare(name, Qt::CaseInsensitive) == 0)
            return column;
    return -1;
}

} // namespace

TKeyFieldList::TKeyFieldList(int keyFields, const QString &table) : FTableName(table), FKeys(size_t(keyFields)) {}

TKeyField &TKeyFieldList::AddField()
{
    return FKeys.emplace_back();
}

TKeyField *TKeyFieldList::GetKeyFieldAtIndex(int index)
{
    return index >= 1 && index <= int(FKeys.size()) ? &FKeys[size_t(index) - 1] : nullptr;
}

void TKeyFieldList::Reset()
{
    FFieldNamesList.clear();
    FValuesList.clear();
    std::fill(FKeys.begin(), FKeys.end(), TKeyField());
}

void TKeyFieldList::AddFieldNamesAndValues(const QStringList &names, const QStringList &values)
{
    AddFieldNames(names);
    AddValues(values);
}

QString TKeyFieldList::FieldValuePairs() const
{
    QStringList pairs;
    for (qsizetype i = 0; i < FFieldNamesList.size(); ++i)
        pairs.append(FFieldNamesList[i] + u'=' + FValuesList.value(i));
    return pairs.join(QLatin1String(", "));
}

QString TKeyFieldList::WhereClause() const
{
    QStringList conditions;
    for (const TKeyField &key : FKeys)
        if (&key == &FKeys.front() || !key.FFieldName.isEmpty())
            conditions.append(key.FFieldName + key.FOperator + key.FValue);
    return conditions.join(QLatin1String(" AND "));
}

QString TKeyFieldList::NonNullProperty(bool names) const
{
    QStringList items;
    for (const TKeyField &key : FKeys)
        if (!key.FFieldName.trimmed().isEmpty())
            items.append((names ? key.FFieldName : key.FValue).trimmed());
    return items.join(QLatin1String(", "));
}

QString TKeyFieldList::QuotedFields() const
{
    QStringList items;
    for (const TKeyField &key : FKeys)
        if (!key.FValue.isEmpty())
            items.append(u'"' + key.FValue + u'"');
    return items.join(QLatin1String(" + "));
}

QString TKeyFieldList::InsertStatement(const QString &table) const
{
    return QStringLiteral("INSERT INTO ") + Table(table) + QStringLiteral(" (") + FieldNamesListText() +
           QStringLiteral(") VALUES (") + ValuesListText() + u')';
}

QString TKeyFieldList::UpdateStatement(const QString &table) const
{
    return QStringLiteral("UPDATE ") + Table(table) + QStringLiteral(" SET ") + FieldValuePairs() +
           QStringLiteral(" WHERE ") + WhereClause();
}

QString TKeyFieldList::DeleteStatement(const QString &table) const
{
    return QStringLiteral("DELETE FROM ") + Table(table) + QStringLiteral(" WHERE ") + WhereClause();
}

QString TKeyFieldList::SelectStatement(const QString &table) const
{
    return QStringLiteral(" SELECT ") + (FFieldNamesList.isEmpty() ? QStringLiteral("*") : FieldNamesListText()) +
           QStringLiteral(" FROM ") + Table(table) + QStringLiteral(" WHERE ") + WhereClause();
}

int TKeyFieldList::FindRow(const GridTarget &grid) const
{
    std::vector<std::pair<int, QString>> wanted; // columns with their texts
    for (const TKeyField &key : FKeys)
        if (const int column = ColumnOf(grid, key.FFieldName); column > 0)
            wanted.emplace_back(column, PlainText(key.FValue));
        else if (&key == &FKeys.front())
            return -1;
    for (int row = 1; row < grid.RowCount() && !wanted.empty(); ++row)
        if (std::all_of(wanted.begin(), wanted.end(), [&](const auto &cell) {
                return grid.Cell(cell.first, row).trimmed().compare(cell.second, Qt::CaseInsensitive) == 0;
            }))
            return row;
    return -1;
}
