#include "foundation/database/Database.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Logs.h"
#include "foundation/values/Formats.h"

#include <QRandomGenerator>
#include <QScopedValueRollback>
#include <QThread>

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
    const QScopedValueRollback commits(FCommits, FTransactionLevel == 1);
    EndTransaction("Commit Transaction   - ", "TRANCOUNT IN COMMIT=",
                   "IF (@@TRANCOUNT > 0) BEGIN COMMIT TRANSACTION END "
                   "ELSE RAISERROR('An error occurred and the server undid all changes. Nothing was saved.', 16, "
                   "1)");
}

void TJexDatabase::RollBack()
{
    EndTransaction("Rollback Transaction - ", "TRANCOUNT IN ROLLBACK=",
                   // What an error has left behind goes too. With a lost connection all is gone.
                   FLost ? "" : "IF (@@TRANCOUNT > 0) BEGIN ROLLBACK TRANSACTION END SET ARITHABORT OFF");
}

void TJexDatabase::EndTransaction(const char *step, const char *count, const char *statement)
{
    const bool mayBeOver = std::exchange(FTransactionMayBeOver, false);
    if (LogsTransactions()) {
        const QString blanks(FTransactionLevel, u' ');
        LogTransactionLine(blanks + QLatin1StringView(step) + DateTimeText(DateTime::Now()));
        LogTransactionLine(blanks + QLatin1StringView(count) + OKExecuteCommand(QStringLiteral("select @@TRANCOUNT")));
    }
    const bool ends = FTransactionLevel > 0 && --FTransactionLevel == 0;
    if (FTransactionLevel > 0) {
        FTransactionMayBeOver = mayBeOver;
        return;
    }
    try {
        if (!FNoTransactions && *statement)
            ExecuteCommand(QString::fromLatin1(statement));
    } catch (...) {
        if (ends) {
            const QuietErrors quiet(*this);
            try {
                OKExecuteCommand("IF @@TRANCOUNT > 0 ROLLBACK TRANSACTION");
            } catch (const std::exception &) {
                // The first error is the one to report.
            }
            TransactionEnded();
        }
        throw;
    }
    if (ends)
        TransactionEnded();
}

void TJexDatabase::ExpectTransaction()
{
    if (FTransactionLevel == 0 || FNoTransactions || !std::exchange(FTransactionMayBeOver, false))
        return;
    if (OKExecuteCommand(QStringLiteral("SELECT @@TRANCOUNT")) != u"0")
        return;
    FTransactionMayBeOver = true;
    RaiseSQLError(QStringLiteral("An error occurred and the server undid all changes. Nothing was saved."));
}

Transaction::Transaction(TJexDatabase &database) : FDatabase(database), FUndoBegins(database.FUndo.size())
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
        if (!FDatabase.InTransaction())
            FDatabase.FUndo.clear();
    } catch (...) {
        FDatabase.Undo(FUndoBegins);
        try {
            const QuietErrors quiet(FDatabase);
            FDatabase.RollBack();
        } catch (const std::exception &) {
            // The first error is the one to report.
        }
        throw;
    }
}

void Transaction::RollBack()
{
    FOpen = false;
    FDatabase.Undo(FUndoBegins);
    FDatabase.RollBack();
}

bool StoreInTransaction(TJexDatabase &database, const std::function<bool(Transaction &)> &store, bool again)
{
    const int attempts = again ? 4 : 1;
    for (int attempt = 1;; ++attempt) {
        // Within another transaction all of that one would have to be done again.
        const bool triesAgain = attempt < attempts && !database.InTransaction();
        const QScopedValueRollback tells(database.FTriesAgain, triesAgain || database.FTriesAgain);
        try {
            Transaction transaction(database);
            if (!store(transaction))
                return false;
            transaction.Commit();
            return true;
        } catch (const EDeadlock &) {
            if (!triesAgain)
                throw;
        }
        QThread::msleep(QRandomGenerator::global()->bounded(20, 100 * attempt)); // the other one ends meanwhile
    }
}

void TJexDatabase::Undo(std::size_t from)
{
    while (FUndo.size() > from) {
        const auto undo = std::move(FUndo.back());
        FUndo.pop_back();
        undo();
    }
}
