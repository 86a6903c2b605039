#include "foundation/database/SqlInsert.h"

#include <QStringList>

QString SqlInsert(const QString &table, std::initializer_list<SqlColumn> columns)
{
    QStringList names, values;
    for (const SqlColumn &column : columns) {
        names << QLatin1StringView(column.Name);
        values << column.Value.Text();
    }
    return QStringLiteral("INSERT INTO %1 (").arg(SqlName(table).Text()) + names.join(", ") + ") VALUES (" +
           values.join(", ") + ") ";
}
