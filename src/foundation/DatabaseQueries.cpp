#include "foundation/Database.h"
#include "foundation/Logs.h"
#include "foundation/Row.h"
#include "foundation/StoredProcedure.h"
#include "foundation/TextLib.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <QThread>
#include <algorithm>

// --- Names with values ---

QString NameValues::Value(const QString &name) const
{
    for (const auto &[itsName, value] : FItems)
        if (itsName.compare(name, Qt::CaseInsensitive) == 0)
            return value;
    return {};
}

void NameValues::Set(const QString &name, const QString &value)
{
    const auto found = std::ranges::find_if(
        FItems, [&](const auto &item) { return item.first.compare(name, Qt::CaseInsensitive) == 0; });
    if (value.isEmpty()) {
        if (found != FItems.end())
            FItems.erase(found);
    } else if (found != FItems.end()) {
        found->second = value;
    } else {
        FItems.emplace_back(name, value);
    }
}

QStringList NameValues::Lines() const
{
    QStringList lines;
    for (const auto &[name, value] : FItems)
        lines << name + u'=' + value;
    return lines;
}

// --- Lists ---

// Calls the work for every row of the first result that has columns, or of all results.
void TJexDatabase::EachRow(const QString &statement, int callerId, bool allResults,
                           const std::function<void(const TRow &)> &work)
{
    TRow row(*this, callerId);
    row.InitializeSQL(statement);
    bool more = true;
    while (more) {
        const bool hasRows = row.ColumnCount() > 0;
        while (row.MoveNext())
            work(row);
        more = row.MoreResults() && (allResults || !hasRows);
    }
    row.Finish();
}

namespace
{
void AddColumns(const TRow &row, QStringList &list)
{
    for (int column = 1; column <= row.ColumnCount(); ++column)
        list << row.GetColumnData(column);
}

QStringList Columns(const TRow &row)
{
    QStringList columns;
    columns.reserve(row.ColumnCount());
    AddColumns(row, columns);
    return columns;
}
} // namespace

QStringList TJexDatabase::GetNColumnsToList(const QString &statement)
{
    QStringList list;
    EachRow(statement, 6, false, [&](const TRow &row) { AddColumns(row, list); });
    return list;
}

QStringList TJexDatabase::GetNColumnsToListACH(const QString &statement)
{
    QStringList list;
    EachRow(statement, 7, false, [&](const TRow &row) {
        for (int column = 1; column <= row.ColumnCount(); ++column)
            list << row.GetColumnDataWithSpacing(column);
    });
    return list;
}

QStringList TJexDatabase::GetSpecNRowSetsToList(const QString &statement)
{
    QStringList list;
    EachRow(statement, 31, true, [&](const TRow &row) { AddColumns(row, list); });
    return list;
}

QStringList TJexDatabase::GetNRowSetsToList(const QString &statement)
{
    QStringList list;
    EachRow(statement, 8, true, [&](const TRow &row) {
        QString line;
        for (int column = 1; column <= row.ColumnCount(); ++column)
            line += row.GetColumnDataPad(column) + u' ';
        list << line;
    });
    return list;
}

QStringList TJexDatabase::GetNRowANDColToList(const QString &statement, QChar delimiter)
{
    QStringList list;
    EachRow(statement, 10, false, [&](const TRow &row) {
        QString line;
        for (int column = 1; column <= row.ColumnCount(); ++column)
            line += row.GetColumnData(column) + delimiter;
        list << line;
    });
    return list;
}

QStringList TJexDatabase::GetOneColumn(const QString &statement, int column, bool keepSpacing)
{
    QStringList list;
    EachRow(statement, 12, false, [&](const TRow &row) {
        list << (keepSpacing ? row.GetColumnDataWithSpacing(column) : row.GetColumnData(column));
    });
    return list;
}

QList<QStringList> TJexDatabase::GetRows(const QString &statement)
{
    QList<QStringList> rows;
    EachRow(statement, 23, false, [&](const TRow &row) { rows << Columns(row); });
    return rows;
}

QStringList TJexDatabase::GetArrayString(const QString &statement)
{
    QStringList list;
    WithHistoryCopy(statement, [&] {
        TRow row(*this, 25);
        row.InitializeSQL(statement);
        while (row.ColumnCount() == 0 && row.MoreResults())
            ;
        const int columns = row.ColumnCount();
        if (row.MoveNext())
            AddColumns(row, list);
        else
            list.resize(columns, QStringLiteral(""));
        row.Finish();
    });
    return list;
}

NameValues TJexDatabase::GetNameValuesToList(const QString &statement, bool twoColumns)
{
    NameValues values;
    EachRow(statement, 5, false, [&](const TRow &row) {
        if (twoColumns)
            values.Set(row.GetColumnData(1), row.GetColumnData(2));
        else
            for (int column = 2; column <= row.ColumnCount(); ++column)
                values.Set(row.GetColumnName(column), row.GetColumnData(column));
    });
    return values;
}

QByteArray TJexDatabase::GetBlobColumn(const QString &statement)
{
    QByteArray blob;
    EachRow(statement, 13, false, [&](const TRow &row) { blob = row.GetColumnBlob(1); });
    return blob;
}

// --- Files ---

namespace
{
void WriteLine(QIODevice &file, const QStringList &values, QStringView delimiter)
{
    QString line;
    for (const QString &value : values) {
        if (!line.isNull())
            line += delimiter;
        line += value.isNull() ? QStringLiteral("") : value;
    }
    const QByteArray bytes = line.toUtf8() + "\r\n";
    if (file.write(bytes) != bytes.size())
        throw Exception(QStringLiteral("The file cannot be written: ") + file.errorString());
}

void Close(QSaveFile &file)
{
    if (!file.commit())
        throw Exception(
            QStringLiteral("The file \"%1\" cannot be written: %2").arg(file.fileName(), file.errorString()));
}

void Open(QFileDevice &file)
{
    if (!file.open(QIODevice::WriteOnly))
        throw Exception(
            QStringLiteral("The file \"%1\" cannot be written: %2").arg(file.fileName(), file.errorString()));
}
} // namespace

bool TJexDatabase::ExecuteToFile(const QString &statement, const QString &fileName, int pause, int extraTries,
                                 bool noSizeCheck)
{
    for (int extraTry = 0; extraTry <= extraTries; ++extraTry) {
        QSaveFile file(fileName);
        Open(file);
        EachRow(statement, 27, false, [&](const TRow &row) { WriteLine(file, Columns(row), u"\t"); });
        const bool hasRows = file.pos() > 0;
        Close(file);
        if (hasRows || noSizeCheck)
            return true;
        LogCmd(QStringLiteral("Retry ExecuteToFile: ") + fileName + QStringLiteral(", ") + MaskSecrets(statement));
        if (pause > 0)
            QThread::msleep(static_cast<unsigned long>(pause));
    }
    return false;
}

void TJexDatabase::ExecuteToFileMultipleRowSets(const QString &statement, const QString &fileName)
{
    QFile file(fileName); // written as the results come: those before an error are worth having
    Open(file);
    TRow row(*this, 28);
    row.InitializeSQL(statement);
    do {
        while (row.MoveNext())
            WriteLine(file, Columns(row), u"\t");
    } while (row.MoreResults());
}

int TJexDatabase::ExecuteToFileDelimited(const QString &statement, const QString &fileName, QChar delimiter)
{
    QSaveFile file(fileName);
    if (!file.open(QIODevice::WriteOnly)) {
        ShowText(QStringLiteral("Unable to open the output file \"%1\":  %2").arg(fileName, file.errorString()),
                 mtError);
        return 0;
    }
    int lines = 0;
    EachRow(statement, 29, false, [&](const TRow &row) {
        QStringList values = Columns(row);
        if (delimiter == u',')
            for (QString &value : values)
                value = u'"' + value.replace(u'"', QStringLiteral("\"\"")) + u'"';
        WriteLine(file, values, {&delimiter, 1});
        ++lines;
    });
    Close(file);
    return lines;
}

bool TJexDatabase::ExecuteAttachmentBlobToFile(const QString &attachmentId, const QString &fileName,
                                               const QString &folder)
{
    // The name comes from the database: whatever it holds, the file lies in the folder.
    const QString name = QFileInfo(QString(fileName.trimmed()).replace(u'\\', u'/')).fileName();
    const QString path = QDir(folder).filePath(name);
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly)) {
        ShowText(QStringLiteral("This attachment file is locked and Korvel can't access it at this time.\r\n\r\n"
                                "Find which application is using the file named:\r\n\r\n%1\r\n\r\n"
                                "on your workstation and finish what you are doing with that file before \r\n"
                                "trying to use Korvel to access it.")
                     .arg(path),
                 mtError);
        return false;
    }
    TStoredProcedure procedure(this);
    if (attachmentId == u"-1") {
        procedure.SetProcName(QStringLiteral("ATTACHMENT_GET_BLOB_BY_FILENAME"));
        procedure.ParamByName(QStringLiteral("FileName")).SetAsString(fileName.trimmed());
    } else {
        procedure.SetProcName(QStringLiteral("ATTACHMENT_GET_BLOB"));
        procedure.ParamByName(QStringLiteral("Attachment_ID")).SetAsInteger(JexStrToInt(attachmentId));
    }
    procedure.Execute();
    procedure.ParamByName(QStringLiteral("blob")).SaveToStream(file);
    Close(file);
    return true;
}
