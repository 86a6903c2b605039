#include "app/database/ColumnTypes.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <QRegularExpression>
#include <limits>

namespace
{
constexpr int NoLimit = std::numeric_limits<int>::max();

QString Bracketed(const QString &name) // also what is a word of the language
{
    return u'[' + QString(name).replace(u']', QLatin1String("]]")) + u']';
}

QString NewText(const Column &old, const QString &type, const QString &size)
{
    const bool wasWide = old.Type == u"nvarchar";
    const int before = old.Length < 0 || old.Type.endsWith(u"text") ? NoLimit : old.Length;
    const int after = size == u"max" ? NoLimit : size.toInt();
    if ((wasWide || type != u"nvarchar") && after <= before)
        return {};
    const int length = std::max(before, after);
    return QString("%1(%2)").arg(wasWide ? old.Type : type, length > 4000 ? QString("max") : QString::number(length));
}
} // namespace

QString NewType(const Column &old, const ColumnLine &wanted)
{
    static const QRegularExpression pattern(R"(^(\w+)(?:\((\w+)(?:,(\d+))?\))?)");
    const QRegularExpressionMatch type = pattern.match(wanted.Definition);
    const auto isText = [](QStringView name) { return name.endsWith(u"varchar") || name.endsWith(u"text"); };
    if (isText(old.Type) && isText(type.captured(1)))
        return NewText(old, type.captured(1), type.captured(2));
    const int digits = type.captured(2).toInt(), decimals = type.captured(3).toInt();
    const bool isMoreExact = old.Type == u"decimal" && type.captured(1) == old.Type && decimals >= old.Decimals &&
                             digits - decimals >= old.Digits - old.Decimals && digits > old.Digits;
    return isMoreExact ? type.captured(0) : QString();
}

void ChangeTypes(TJexDatabase &database, const QString &table, const QHash<QString, QString> &types)
{
    const QString change = QString("ALTER TABLE dbo.%1 ").arg(Bracketed(table));
    QStringList before, after;

    for (const TNamedRow &value : database.Rows(
             Sql("SELECT D.name AS Name, C.name AS ColumnName, D.definition FROM sys.default_constraints D "
                 "JOIN sys.columns C ON C.object_id = D.parent_object_id AND C.column_id = D.parent_column_id "
                 "WHERE D.parent_object_id = OBJECT_ID(?)",
                 "dbo." + table))) {
        if (!types.contains(value.Text("ColumnName").toLower()))
            continue;
        before += change + "DROP CONSTRAINT " + Bracketed(value.Text("Name"));
        after += change + "ADD CONSTRAINT " + Bracketed(value.Text("Name")) + " DEFAULT " + value.Text("definition") +
                 " FOR " + Bracketed(value.Text("ColumnName"));
    }

    struct Index {
        QString Kind, Filter;
        QStringList Columns, Included;
        bool IsKey = false, Changes = false;
    };
    QMap<QString, Index> indexes; // by their names
    for (const TNamedRow &part : database.Rows(
             Sql("SELECT I.name AS Name, CASE WHEN I.is_primary_key = 1 THEN 'PRIMARY KEY' "
                 "WHEN I.is_unique = 1 THEN 'UNIQUE' ELSE '' "
                 "END + ' ' + I.type_desc AS Kind, CASE WHEN I.is_primary_key = 1 OR I.is_unique_constraint = 1 THEN 1 "
                 "ELSE 0 "
                 "END AS IsKey, ISNULL(I.filter_definition, '') AS Filter, C.name AS ColumnName, "
                 "CASE WHEN K.is_descending_key = 1 THEN ' DESC' "
                 "ELSE '' END AS Direction, CASE WHEN K.is_included_column = 1 THEN 1 ELSE 0 END AS IsIncluded "
                 "FROM sys.indexes I "
                 "JOIN sys.index_columns K ON K.object_id = I.object_id AND K.index_id = I.index_id "
                 "JOIN sys.columns C ON C.object_id = K.object_id AND C.column_id = K.column_id "
                 "WHERE I.object_id = OBJECT_ID(?) ORDER BY I.index_id, K.key_ordinal, K.index_column_id",
                 "dbo." + table))) {
        Index &index = indexes[part.Text("Name")];
        index.Kind = part.Text("Kind");
        index.IsKey = part.Flag("IsKey");
        index.Filter = part.Text("Filter");
        const QString column = Bracketed(part.Text("ColumnName"));
        if (part.Flag("IsIncluded"))
            index.Included += column;
        else
            index.Columns += column + (part.Text("Direction").isEmpty() ? "" : " DESC");
        index.Changes |= types.contains(part.Text("ColumnName").toLower());
    }
    for (const auto &[name, index] : indexes.asKeyValueRange()) {
        if (!index.Changes)
            continue;
        const QString quoted = Bracketed(name), columns = " (" + index.Columns.join(", ") + ")";
        if (index.IsKey) {
            before += change + "DROP CONSTRAINT " + quoted;
            after += change + "ADD CONSTRAINT " + quoted + " " + index.Kind + columns;
        } else {
            before += "DROP INDEX " + quoted + " ON dbo." + Bracketed(table);
            after += "CREATE " + index.Kind + " INDEX " + quoted + " ON dbo." + Bracketed(table) + columns +
                     (index.Included.isEmpty() ? "" : " INCLUDE (" + index.Included.join(", ") + ")") +
                     (index.Filter.isEmpty() ? "" : " WHERE " + index.Filter);
        }
    }

    for (const QString &statement : std::as_const(before))
        database.ExecuteCommand(statement);
    for (const auto &[column, type] : types.asKeyValueRange())
        database.ExecuteCommand(change + "ALTER COLUMN " + Bracketed(column) + " " + type);
    for (const QString &statement : std::as_const(after))
        database.ExecuteCommand(statement);
}
