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
        QString Name;
        qsizetype Place; // in the line; -1: among the figures, which stand there by name
    };
    QString Insert;
    QList<Column> Columns;
    qsizetype Figures = -1;
};

Block ReadHead(TJexDatabase &database, QStringList head)
{
    const QString table = "PR_TAX_FIGURE_" + head.takeFirst();
    head.replaceInStrings(QRegularExpression("^(From|To)$"), "Date\\1");
    Block block{{}, {}, head.indexOf("Figures")};
    QStringList names;
    for (const QString &name : database.GetOneColumn(
             Sql("SELECT COLUMN_NAME FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_SCHEMA = 'dbo' AND TABLE_NAME = ? "
                 "AND COLUMN_NAME <> 'Origin'",
                 table),
             1)) {
        const qsizetype place = head.indexOf(name);
        if (place < 0 && block.Figures < 0)
            continue;
        names << name;
        block.Columns << Block::Column{name, place};
    }
    if (!names.isEmpty())
        block.Insert = QString("INSERT INTO dbo.%1 (Origin, %2) VALUES ").arg(table, names.join(u", "));
    return block;
}

// "PEAmount=292500; TAXPercent=495000"
QHash<QString, QString> ReadFigures(const QString &field)
{
    QHash<QString, QString> figures;
    for (const QString &figure : field.split("; "))
        if (figure != u"~")
            figures.insert(figure.section(u'=', 0, 0), figure.section(u'=', 1));
    return figures;
}

QString RowText(const Block &block, const QStringList &fields, const QString &origin)
{
    QHash<QString, QString> figures = ReadFigures(fields.value(block.Figures, "~"));
    QStringList values{SqlValue(origin).Text()};
    for (const Block::Column &column : block.Columns) {
        if (column.Place >= fields.size())
            throw Exception("there are fewer values than columns");
        if (column.Place < 0 && !figures.contains(column.Name)) {
            values << "DEFAULT";
            continue;
        }
        const QString value = column.Place < 0 ? figures.take(column.Name) : fields[column.Place];
        const int decimals = DecimalsOf(column.Name);
        values << (value == u"~"  ? QString("NULL")
                   : decimals > 0 ? WithPoint(value, decimals)
                                  : SqlValue(value).Text());
    }
    if (!figures.isEmpty())
        throw Exception("nothing is called " + figures.keys().join(", "));
    return u'(' + values.join(u',') + u')';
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
        try {
            rows << RowText(block, line.split(u'\t'), file.Name());
        } catch (const Exception &fault) {
            throw Exception(QString("line %1: %2").arg(lineNumber).arg(fault.Message()));
        }
        if (rows.size() == RowsInStatement)
            send();
    }
    send();
}
