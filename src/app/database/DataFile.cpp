#include "app/database/DataFile.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <QDate>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>

namespace
{
constexpr int RowsInStatement = 1000; // more are refused

QString Day(const QString &value)
{
    static const QRegularExpression form(R"(^@(w?)(-?\d+)(?:\+(\d+))?( \d\d:\d\d)?$)");
    const QRegularExpressionMatch match = form.match(value);
    if (!match.hasMatch())
        return {};
    QDate day = QDate::currentDate();
    const int number = match.captured(2).toInt();
    day = match.capturedLength(1) ? day.addDays(7 - day.dayOfWeek() + 7 * number + match.captured(3).toInt())
                                  : day.addDays(number);
    return day.toString("yyyyMMdd") + match.captured(4);
}

QString Literal(const QString &value, const QString &folder)
{
    if (value == u"~")
        return "NULL";
    if (value.startsWith(u"file:")) {
        QFile file(folder + u'/' + value.mid(5));
        if (!file.open(QIODevice::ReadOnly))
            throw Exception(QString("%1 could not be read: %2").arg(file.fileName(), file.errorString()));
        return "0x" + QString::fromLatin1(file.readAll().toHex());
    }
    const QString day = value.startsWith(u'@') ? Day(value) : QString();
    return SqlValue(day.isEmpty() ? value : day).Text();
}
} // namespace

void LoadDataFile(TJexDatabase &database, const QString &root, const Script &file)
{
    const QString folder = QFileInfo(root + u'/' + file.Path).path();
    QString insert, rows, identityTable;
    QStringList values;
    int count = 0, lineNumber = 0;
    bool wanted = false;
    const auto send = [&] {
        if (count > 0 && !identityTable.isEmpty())
            database.ExecuteCommand(QString("SET IDENTITY_INSERT dbo.%1 ON\n%2\nSET IDENTITY_INSERT dbo.%1 OFF")
                                        .arg(identityTable, insert + rows));
        else if (count > 0)
            database.ExecuteCommand(insert + rows);
        rows.clear();
        count = 0;
    };
    for (const QString &line : file.Text.split(u'\n')) {
        ++lineNumber;
        if (line.isEmpty() || line.startsWith(u"# "))
            continue;
        if (line.startsWith(u'>')) {
            send();
            const QStringList names = line.section(u' ', 1).split(u'\t');
            identityTable = line.startsWith(u">>") ? names[0] : QString();
            wanted = database.ExecuteCommand("SELECT TOP 1 1 FROM dbo." + names[0]).isEmpty();
            insert = QString("INSERT INTO dbo.%1 (%2) VALUES ").arg(names[0], names.mid(1).join(u", "));
            values = QStringList(names.size() - 1, "NULL");
            continue;
        }
        if (!wanted)
            continue;
        const QStringList fields = line.split(u'\t');
        if (fields.size() > values.size())
            throw Exception(QString("line %1 has more values than columns").arg(lineNumber));
        for (qsizetype column = 0; column < fields.size(); ++column)
            if (!fields[column].isEmpty())
                values[column] = Literal(fields[column], folder);
        rows += QLatin1StringView(count > 0 ? ",\n(" : "(") + values.join(u',') + u')';
        if (++count == RowsInStatement)
            send();
    }
    send();
}
