#include "platform/system/Spreadsheet.h"

#include "platform/Exception.h"
#include "platform/TextTable.h"
#include "platform/system/WordProcessor.h"

#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>

bool ReadWorksheet(const QString &file, const QString &sheet, TextTable &cells)
{
    if (!CheckWord())
        throw Exception(QStringLiteral("LibreOffice is not installed. It is needed to read %1.").arg(file));
    // Tabs between the cells, UTF-8, texts as shown; 0: the first worksheet, -1: each into a file of its own.
    const QString form = QStringLiteral("csv:Text - txt - csv (StarCalc):9,34,76,1,,0,false,true,false,false,false,%1");
    const QTemporaryDir folder;
    QString text = ConvertDocument(file, form.arg(sheet.isEmpty() ? 0 : -1), folder.path());
    if (!sheet.isEmpty())
        text = folder.filePath(QFileInfo(file).completeBaseName() + u'-' + sheet + QStringLiteral(".csv"));
    QFile source(text);
    if (!source.open(QIODevice::ReadOnly)) {
        if (!sheet.isEmpty())
            return false;
        throw Exception(QStringLiteral("%1 can't be read as a spreadsheet.").arg(file));
    }
    cells.FromCsv(QString::fromUtf8(source.readAll()), u'\t');
    return true;
}
