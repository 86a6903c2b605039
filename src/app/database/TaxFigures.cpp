#include "app/database/TaxFigures.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <QRegularExpression>

namespace
{
constexpr int RowsInStatement = 1000; // more are refused

// "860000" with two decimals is "8600.00".
QString WithPoint(QString digits, int decimals)
{
    static const QRegularExpression number("^-?\\d+$");
    if (!number.match(digits).hasMatch())
        throw Exception(QString("\"%1\" is not a whole number").arg(digits));
    const int sign = digits.startsWith(u'-') ? 1 : 0;
    while (digits.size() - sign <= decimals)
        digits.insert(sign, u'0');
    return digits.insert(digits.size() - decimals, u'.');
}

int DecimalsOf(const QString &column)
{
    static const QRegularExpression rate("(Rate|Percent)$"), amount("(Amount|Limit|Maximum|Minimum|YTD)$");
    return rate.match(column).hasMatch() ? 5 : amount.match(column).hasMatch() ? 2 : 0; // a rate becomes a percentage
}

struct Block {
    struct Column {
        qsizetype Place; // in the line
        int Decimals;
    };
    QString Insert;
    QList<Column> Columns;
};

Block ReadHead(TJexDatabase &database, const QStringList &head)
{
    const QString table = "PR_TAX_FIGURE_" + head[0];
    const QStringList present = database.GetOneColumn(
        Sql("SELECT COLUMN_NAME FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_SCHEMA = 'dbo' AND TABLE_NAME = ?", table),
        1);
    Block block;
    QStringList names{"Origin"};
    for (qsizetype place = 1; place < head.size(); ++place) {
        const QString name = head[place] == u"From" || head[place] == u"To" ? "Date" + head[place] : head[place];
        if (!present.contains(name, Qt::CaseInsensitive))
            continue;
        names << name;
        block.Columns << Block::Column{place - 1, DecimalsOf(name)};
    }
    if (!present.isEmpty())
        block.Insert = QString("INSERT INTO dbo.%1 (%2) VALUES ").arg(table, names.join(u", "));
    return block;
}
} // namespace

void LoadTaxFigures(TJexDatabase &database, const Script &file)
{
    const QStringList tables = database.GetOneColumn(
        "SELECT TABLE_NAME FROM INFORMATION_SCHEMA.TABLES WHERE TABLE_NAME LIKE 'PR[_]TAX[_]FIGURE[_]%'", 1);
    for (const QString &table : tables)
        database.ExecuteCommand(Sql("DELETE FROM ? WHERE Origin = ?", SqlName(table), file.Name()));

    Block block;
    QStringList rows;
    const auto send = [&] {
        if (!rows.isEmpty())
            database.ExecuteCommand(block.Insert + rows.join(u",\n"));
        rows.clear();
    };
    int lineNumber = 0;
    for (const QString &line : file.Text.split(u'\n')) {
        ++lineNumber;
        if (line.isEmpty() || line.startsWith(u'#'))
            continue;
        if (line.startsWith(u'>')) {
            send();
            block = ReadHead(database, line.section(u' ', 1).split(u'\t'));
            continue;
        }
        if (block.Insert.isEmpty())
            continue;
        const QStringList fields = line.split(u'\t');
        QStringList values{SqlValue(file.Name()).Text()};
        for (const Block::Column &column : block.Columns) {
            if (column.Place >= fields.size())
                throw Exception(QString("line %1 has fewer values than columns").arg(lineNumber));
            const QString &field = fields[column.Place];
            values << (field == u"~"         ? QString("NULL")
                       : column.Decimals > 0 ? WithPoint(field, column.Decimals)
                                             : SqlValue(field).Text());
        }
        rows << u'(' + values.join(u',') + u')';
        if (rows.size() == RowsInStatement)
            send();
    }
    send();
}
