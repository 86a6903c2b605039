#include "foundation/database/SqlInsert.h"

#include <QStringList>

QString SqlInsert(const QString &table, const SqlColumns &columns, const QString &from)
{
    QStringList names, values;
    for (const SqlColumn &column : columns) {
        names << QLatin1StringView(column.Name);
        values << column.Value.Text();
    }
    const QString insert = "INSERT INTO " + SqlName(table).Text() + " (" + names.join(", ") + ") ";
    return insert +
           (from.isEmpty() ? "VALUES (" + values.join(", ") + ") " : "SELECT " + values.join(", ") + ' ' + from + ' ');
}

QString SqlUpdate(const QString &table, const SqlColumns &columns, const QString &condition)
{
    QStringList values;
    for (const SqlColumn &column : columns)
        values << QLatin1StringView(column.Name) + " = " + column.Value.Text();
    return "UPDATE " + SqlName(table).Text() + " SET " + values.join(", ") + " WHERE " + condition + ' ';
}

QString SqlExecute(const QString &procedure, const SqlColumns &parameters)
{
    QStringList values;
    for (const SqlColumn &parameter : parameters)
        values << u'@' + (QLatin1StringView(parameter.Name) + " = ") + parameter.Value.Text();
    return "EXECUTE " + SqlName(procedure).Text() + ' ' + values.join(", ");
}
