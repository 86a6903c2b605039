#include "foundation/Database.h"
#include "foundation/Formats.h"
#include "foundation/Logs.h"
#include "foundation/Row.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStringDecoder>

namespace
{
// Moves to the first row of the first result that has columns; counts of changed rows may come before it.
bool FirstRow(TRow &row)
{
    while (row.ColumnCount() == 0)
        if (!row.MoreResults())
            return false;
    return row.MoveNext();
}

// Script files come from editors of all kinds.
QString ReadScript(const QString &fileName)
{
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(QStringLiteral("The file \"%1\" cannot be read: %2").arg(fileName, file.errorString()));
    const QByteArray bytes = file.readAll();
    if (const auto encoding = QStringConverter::encodingForData(bytes))
        return QStringDecoder(*encoding)(bytes);
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString text = utf8(bytes);
    return utf8.hasError() ? QString::fromLatin1(bytes) : text;
}

// Hands out the batches of a script one after the other.
class ScriptReader
{
public:
    explicit ScriptReader(const QString &script) : FLines(script.split(u'\n')) {}

    std::optional<TJexDatabase::ScriptBatch> Next(const TJexDatabase::Progress &progress)
    {
        TJexDatabase::ScriptBatch batch{FNumber + 1, 0, {}};
        bool hasText = false;
        while (FLine < FLines.size()) {
            QString line = FLines[FLine++];
            if (line.endsWith(u'\r'))
                line.chop(1);
            const QString trimmed = line.trimmed();
            if (trimmed.compare(u"GO", Qt::CaseInsensitive) == 0) {
                if (hasText)
                    break;
                batch.Text.clear();
                batch.Line = 0;
                continue;
            }
            if (trimmed.startsWith(u"--$MSG", Qt::CaseInsensitive)) {
                if (progress)
                    progress(trimmed.mid(6).trimmed());
                continue;
            }
            hasText = hasText || !trimmed.isEmpty();
            if (batch.Line == 0)
                batch.Line = int(FLine);
            else
                batch.Text += QStringLiteral("\r\n");
            batch.Text += line;
        }
        if (!hasText)
            return {};
        ++FNumber;
        return batch;
    }

private:
    QStringList FLines;
    qsizetype FLine = 0;
    int FNumber = 0;
};
} // namespace

// Runs the work, and copies the statement into the administration's history also when it failed.
void TJexDatabase::WithHistoryCopy(const QString &statement, const std::function<void()> &work)
{
    try {
        work();
    } catch (const ESQLError &) {
        try {
            DO_SERVER_ADMIN_LOGGING(statement);
        } catch (const ESQLError &) {
            // The first error is the one to report.
        }
        throw;
    }
    DO_SERVER_ADMIN_LOGGING(statement);
}

QString TJexDatabase::FirstValue(const QString &statement, int callerId)
{
    TRow row(*this, callerId);
    row.InitializeSQL(statement);
    QString value;
    if (FirstRow(row))
        value = row.GetColumnData(1);
    row.Finish();
    return value;
}

QString TJexDatabase::ExecuteCommand(const QString &statement)
{
    QString value;
    WithHistoryCopy(statement, [&] { value = FirstValue(statement, 14); });
    return value;
}

QString TJexDatabase::ExecuteCommandASynch(const QString &statement)
{
    return FirstValue(statement, 22);
}

QString TJexDatabase::OKExecuteCommand(const QString &statement, const QString &delimiter)
{
    QString values;
    WithHistoryCopy(statement, [&] {
        TRow row(*this, 15);
        row.InitializeSQL(statement);
        if (FirstRow(row))
            for (int column = 1; column <= row.ColumnCount(); ++column)
                values += row.GetColumnData(column) + delimiter;
        row.Finish();
    });
    return delimiter == u" " ? values.trimmed() : values;
}

long long TJexDatabase::AffectedRows(const QString &statement, int callerId)
{
    TRow row(*this, callerId);
    row.InitializeSQL(statement);
    const long long count = row.GetRowCount();
    row.Finish();
    return count;
}

bool TJexDatabase::ExecuteDeleteCommand(const QString &statement)
{
    return AffectedRows(statement, 18) == 0;
}

bool TJexDatabase::ExecuteCommandSuccessFul(const QString &statement)
{
    return AffectedRows(statement, 19) >= 0;
}

bool TJexDatabase::ExecuteCommandGetErrors(const QString &statement, TMessageList &errors)
{
    TRow row(*this, 20);
    row.ExecuteSQLCommand(statement, errors);
    row.Finish(&errors);
    return !errors.isEmpty();
}

std::optional<QString> TJexDatabase::ExecuteCommandBool(const QString &statement)
{
    TRow row(*this, 21);
    if (!row.InitializeSQLBool(statement))
        return {};
    QString value = QStringLiteral("");
    if (FirstRow(row))
        value = row.GetColumnData(1);
    row.Finish();
    return value;
}

QString TJexDatabase::GetIdentity()
{
    return OKExecuteCommand(QStringLiteral("SELECT @@IDENTITY"));
}

// --- Transactions ---

void TJexDatabase::BeginTransaction()
{
    if (LogsTransactions())
        LogTransactionLine(QString(FTransactionLevel + 1, u' ') + QStringLiteral("Begin Transaction    - ") +
                           DateTimeText(DateTime::Now()));
    if (FTransactionLevel == 0 && !FNoTransactions)
        ExecuteCommand(QStringLiteral("BEGIN TRANSACTION"));
    if (FTransactionLevel++ == 0)
        TransactionBegan(); // from now on no click and no message is served
}

void TJexDatabase::Commit()
{
    EndTransaction("Commit Transaction   - ",
                   "TRANCOUNT IN COMMIT=", "IF (@@TRANCOUNT > 0) BEGIN COMMIT TRANSACTION END");
}

void TJexDatabase::RollBack()
{
    EndTransaction("Rollback Transaction - ",
                   "TRANCOUNT IN ROLLBACK=", "IF (@@TRANCOUNT > 0) BEGIN ROLLBACK TRANSACTION END");
}

void TJexDatabase::EndTransaction(const char *step, const char *count, const char *statement)
{
    if (LogsTransactions()) {
        const QString blanks(FTransactionLevel, u' ');
        LogTransactionLine(blanks + QLatin1StringView(step) + DateTimeText(DateTime::Now()));
        LogTransactionLine(blanks + QLatin1StringView(count) + OKExecuteCommand(QStringLiteral("select @@TRANCOUNT")));
    }
    if (FTransactionLevel > 0 && --FTransactionLevel == 0)
        TransactionEnded();
    if (FTransactionLevel == 0 && !FNoTransactions)
        ExecuteCommand(QString::fromLatin1(statement));
}

Transaction::Transaction(TJexDatabase &database) : FDatabase(database)
{
    FDatabase.BeginTransaction();
}

Transaction::~Transaction()
{
    if (FOpen) {
        try {
            RollBack();
        } catch (const std::exception &) {
            // The server has shown its error; a lost connection rolls back by itself.
        }
    }
}

void Transaction::Commit()
{
    FOpen = false;
    try {
        FDatabase.Commit();
    } catch (...) {
        Undo();
        try {
            const QuietErrors quiet(FDatabase);
            FDatabase.RollBack();
        } catch (const std::exception &) {
        }
        throw;
    }
}

void Transaction::RollBack()
{
    FOpen = false;
    Undo();
    FDatabase.RollBack();
}

void Transaction::Undo()
{
    for (auto undo = FUndo.rbegin(); undo != FUndo.rend(); ++undo)
        (*undo)();
    FUndo.clear();
}

// --- Scripts ---

void TJexDatabase::ExecuteScript(const QString &script, const std::function<void(const ScriptBatch &)> &onBatch,
                                 const Progress &progress)
{
    ScriptReader reader(script);
    while (const auto batch = reader.Next(progress)) {
        if (onBatch)
            onBatch(*batch);
        ExecuteCommandASynch(batch->Text);
    }
}

void TJexDatabase::RunScriptFile(const QString &fileName)
{
    RunScriptFileMsg(fileName, {}, false);
}

bool TJexDatabase::RunScriptFileMsg(const QString &fileName, const Progress &label, bool outputLog)
{
    if (!QFile::exists(fileName)) {
        const QString text =
            QStringLiteral("Unable to run SQL script file %1.  The file could not be located.").arg(fileName);
        if (FDisplayErrors)
            ShowText(text, mtWarning);
        throw ESQLError(text);
    }
    const Progress progress = [&](const QString &text) {
        LogMessage(text, label);
        ProcessMessages();
    };
    struct EmptyLabel {
        const Progress &Label;
        ~EmptyLabel()
        {
            if (Label)
                Label({});
        }
    } const emptyLabel{label};

    const QString script = ReadScript(fileName);
    if (!outputLog) {
        ExecuteScript(script, {}, progress);
        return true;
    }

    bool succeeded = true;
    const QString output = QFileInfo(FLogFileName).absoluteDir().filePath(QStringLiteral("OUTPUT.TXT"));
    ScriptReader reader(script);
    while (const auto batch = reader.Next(progress)) {
        LogMessage({});
        LogMessage(QStringLiteral("SQL -> ") + MaskSecrets(batch->Text));
        LogMessage({});
        QFile::remove(output);
        QString heading;
        try {
            ExecuteToFileMultipleRowSets(batch->Text, output);
        } catch (const Exception &) {
            succeeded = false;
            heading = QStringLiteral("[[Korvel Script Error]]");
        }
        LogFileAppend(output, heading);
    }
    QFile::remove(output);
    return succeeded;
}
