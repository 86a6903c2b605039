#include "app/database/CopyTables.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/SqlText.h"

namespace
{
constexpr int RowsInStatement = 1000, LongestStatement = 4 << 20; // more rows are refused

enum class Kind { Text, Plain, Binary };
struct Column {
    QString Name, Read; // as it is written in the INSERT, and in the SELECT
    Kind What;
};

Column Of(const QString &name, const QString &type)
{
    const QString column = u'[' + name + u']';
    if (type == u"datetime" || type == u"date")
        return {column, "CONVERT(nvarchar(23), " + column + ", 126)", Kind::Text};
    if (type == u"money") // else two of the four digits are lost
        return {column, "CONVERT(nvarchar(30), " + column + ", 2)", Kind::Plain};
    if (type == u"image" || type.endsWith(u"binary"))
        return {column, column, Kind::Binary};
    return {column, column, type.contains(u"char") || type.contains(u"text") ? Kind::Text : Kind::Plain};
}

QString Literal(const TRow &row, int number, Kind kind)
{
    if (row.IsNull(number))
        return "NULL";
    if (kind == Kind::Plain)
        return row.GetColumnData(number);
    if (kind == Kind::Binary)
        return "0x" + QString::fromLatin1(row.GetColumnBlob(number).toHex());
    return SqlValue(row.GetColumnDataWithSpacing(number)).Text();
}
} // namespace

void CopyTable(TJexDatabase &from, TJexDatabase &to, const QString &table)
{
    // A former table may be a view by now: its rows come with those of others.
    const QString columnsOf = Sql("SELECT COLUMN_NAME, DATA_TYPE FROM INFORMATION_SCHEMA.COLUMNS "
                                  "WHERE TABLE_SCHEMA = 'dbo' AND TABLE_NAME = ? "
                                  "AND OBJECT_ID('dbo.' + TABLE_NAME, 'U') IS NOT NULL ORDER BY ORDINAL_POSITION",
                                  table);
    QStringList present;
    for (const QStringList &column : from.GetRows(columnsOf))
        present << column[0].toLower();
    std::vector<Column> columns;
    QStringList names, reads;
    for (const QStringList &column : to.GetRows(columnsOf))
        if (present.contains(column[0].toLower())) {
            columns.push_back(Of(column[0], column[1].toLower()));
            names << columns.back().Name;
            reads << columns.back().Read;
        }
    if (columns.empty()) // a table that the other one doesn't have
        return;
    const bool numbered =
        to.ExecuteCommand(Sql("SELECT OBJECTPROPERTY(OBJECT_ID(?), 'TableHasIdentity')", "dbo." + table)) == u"1";
    const QString insert = "INSERT INTO dbo.[" + table + "] (" + names.join(", ") + ") VALUES ";

    Transaction transaction(to);
    to.ExecuteCommand("DELETE FROM dbo.[" + table + ']');
    if (numbered)
        to.ExecuteCommand("SET IDENTITY_INSERT dbo.[" + table + "] ON");
    QString rows;
    int count = 0;
    bool isEmpty = true;
    const auto send = [&] {
        if (count > 0) {
            to.ExecuteCommand(insert + rows);
            isEmpty = false;
        }
        rows.clear();
        count = 0;
    };
    TRow row(from);
    row.InitializeSQL("SELECT " + reads.join(", ") + " FROM dbo.[" + table + ']');
    while (row.MoveNext()) {
        QStringList values;
        for (std::size_t i = 0; i < columns.size(); ++i)
            values << Literal(row, int(i) + 1, columns[i].What);
        rows += QLatin1StringView(count > 0 ? ",\n(" : "(") + values.join(u',') + u')';
        if (++count == RowsInStatement || rows.size() > LongestStatement)
            send();
    }
    row.Finish();
    send();
    if (numbered) {
        to.ExecuteCommand("SET IDENTITY_INSERT dbo.[" + table + "] OFF");
        // Numbers go on where they stood: those of rows that are gone are in use elsewhere. A table that never had a
        // row begins with the number that is given here, another one after it.
        const QString last = from.ExecuteCommand(
            Sql("SELECT CONVERT(nvarchar(20), CONVERT(bigint, last_value)) FROM sys.identity_columns "
                "WHERE object_id = OBJECT_ID(?)",
                "dbo." + table));
        if (!last.isEmpty())
            to.ExecuteCommand(QString("DBCC CHECKIDENT ('dbo.%1', RESEED, %2)")
                                  .arg(table)
                                  .arg(last.toLongLong() + (isEmpty ? 1 : 0)));
    }
    transaction.Commit();
}
