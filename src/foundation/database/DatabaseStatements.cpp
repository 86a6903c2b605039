#include "foundation/database/Database.h"
#include "foundation/database/Row.h"

namespace
{
// Moves to the first row of the first result that has columns; counts of changed rows may come before it.
bool FirstRow(TRow &row, TMessageList *errors = nullptr)
{
    while (row.ColumnCount() == 0)
        if (!row.MoreResults(errors))
            return false;
    return row.MoveNext();
}
} // namespace

// Runs the work and copies the statement into the administration's history; also when it fails, unless within a
// transaction, with which the copy would be lost.
void TJexDatabase::WithHistoryCopy(const QString &statement, const std::function<void()> &work)
{
    try {
        work();
    } catch (const ESQLError &) {
        if (!InTransaction())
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
    long long count = 0;
    WithHistoryCopy(statement, [&] {
        TRow row(*this, callerId);
        row.InitializeSQL(statement);
        count = row.GetRowCount();
        row.Finish();
    });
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

bool TJexDatabase::ExecuteCommandGetErrors(const QString &statement, TMessageList &errors, QString *value)
{
    TRow row(*this, 20);
    row.ExecuteSQLCommand(statement, errors);
    if (value && errors.isEmpty() && FirstRow(row, &errors))
        *value = row.GetColumnData(1);
    row.Finish(&errors);
    if (errors.isEmpty())
        DO_SERVER_ADMIN_LOGGING(statement);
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

// Not @@IDENTITY, which is the number of what a trigger has written behind the row.
int TJexDatabase::Insert(const QString &statement)
{
    return ExecuteCommand(statement + QStringLiteral(" SELECT CONVERT(int, SCOPE_IDENTITY())")).toInt();
}
