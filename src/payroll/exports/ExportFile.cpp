#include "payroll/exports/ExportFile.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/values/TextLib.h"
#include "platform/system/SaveFile.h"
#include "screens/dialogs/StatusWindow.h"

#include <QFileInfo>

namespace
{
QString Field(QString value, const TFileFormat &format)
{
    const bool needed = value.contains(format.Separator) || value.contains(u'\n') || value.contains(u'\r') ||
                        (format.Separator == u',' && value.contains(u'"')); // a tab says enough by itself
    const bool quoted = format.Quotes == TFileFormat::Never    ? false
                        : value.isEmpty()                      ? format.QuotesEmpty
                        : format.Quotes == TFileFormat::Always ? true
                                                               : needed;
    return quoted ? u'"' + value.replace(u'"', "\"\"") + u'"' : value;
}
} // namespace

int ExportRows(const QString &statement, const QString &fileName, const TFileFormat &format)
{
    const TLongQueries patient;
    const StatusWindow status("Export", "Creating " + QFileInfo(fileName).fileName());
    Transaction transaction(*db1);
    QByteArray text;
    int rows = 0;
    TRow row(*db1);
    row.InitializeSQL(statement);
    for (; row.MoveNext(); ++rows) {
        QStringList values;
        for (int column = 1; column <= row.ColumnCount(); ++column)
            values << Field(row.GetColumnDataWithSpacing(column), format);
        const QString line = values.join(format.Separator);
        text += (format.FixedPlaces ? PlainLetters(line) : line.toUtf8()) + "\r\n";
    }
    row.Finish();
    if (rows)
        SaveFile(fileName, text);
    transaction.Commit();
    return rows;
}

int RowsToExport(const QString &statement)
{
    const TLongQueries patient;
    Transaction transaction(*db1); // is rolled back
    TRow row(*db1);
    row.InitializeSQL(statement);
    int rows = 0;
    while (row.MoveNext())
        ++rows;
    row.Finish();
    return rows;
}

TLongQueries::TLongQueries() : FBefore(std::exchange(db1->FQueryTimeout, 36000)) {}

TLongQueries::~TLongQueries()
{
    db1->FQueryTimeout = FBefore;
}
