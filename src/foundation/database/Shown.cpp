#include "foundation/database/Shown.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"

#include <QRegularExpression>

namespace
{
// The server's "10000.0000" is 10,000.00 for a reader.
QString ValueText(const QString &value)
{
    static const QRegularExpression amount("^-?\\d+\\.\\d{4}$");
    return value.isEmpty() ? QString("nothing") : amount.match(value).hasMatch() ? CurrencyFormat(value, value) : value;
}

// What is secret, or long, is only named. A column without a caption has its own name: "LimitAmount".
QString ChangeText(TValueChanged change)
{
    static const QRegularExpression wordBegins("(?<=[a-z])(?=[A-Z])");
    change.What.replace(wordBegins, " ");
    static const QRegularExpression secret("social|ssn|account|password|pin$",
                                           QRegularExpression::CaseInsensitiveOption);
    constexpr int readable = 40;
    if (change.Gone || change.Come)
        return change.What + (change.Gone ? " is no longer there" : " is there already");
    if (change.Was == change.Is || std::max(change.Was.size(), change.Is.size()) > readable ||
        secret.match(change.What).hasMatch())
        return change.What + " has changed";
    return QString("%1 is %2, not %3").arg(change.What, ValueText(change.Is), ValueText(change.Was));
}
} // namespace

std::vector<TValueChanged> Changes(const TNamedRow &shown, const TNamedRow &now)
{
    if (shown.Found() != now.Found())
        return {{.What = "it", .Gone = !now.Found(), .Come = now.Found()}};
    std::vector<TValueChanged> changes;
    for (const auto &[column, was, is] : shown.Differences(now))
        changes.push_back({column, was, is});
    return changes;
}

void RaiseNotAsShown(const std::vector<TValueChanged> &changes, const QString &who, const QString &advice)
{
    constexpr std::size_t told = 3;
    QStringList texts;
    for (std::size_t i = 0; i < std::min(changes.size(), told); ++i)
        texts << ChangeText(changes[i]);
    throw ENotAsShown(QString("%1 changed this since it was shown to you: %2. %3")
                          .arg(who.isEmpty() ? "Someone else has" : who, texts.join("; "), advice));
}

QString WhoHasChanged(TJexDatabase &database, const QStringList &records, const QElapsedTimer &since)
{
    constexpr int context = 2; // the letters that tell an employee from a customer of the same number
    QStringList any;
    for (const QString &record : records)
        if (record.size() > context)
            any << Sql("Context = ? AND RecordKey = ?", record.left(context), record.mid(context));
    if (any.isEmpty() || !since.isValid())
        return {};
    const QString user = database.ExecuteCommand(Sql("SELECT TOP 1 ChangeUser FROM RecordChangers "
                                                     "WHERE ChangeDatetime >= DATEADD(second, -?, GETDATE()) AND (",
                                                     since.elapsed() / 1000 + 1) +
                                                 any.join(" OR ") + ") ORDER BY ChangeKey DESC");
    return user.isEmpty()                                               ? user
           : user.compare(database.FUserName, Qt::CaseInsensitive) == 0 ? "In another window you have"
                                                                        : user + " has";
}

// Whose reading is held already, by somebody further out.
static const TJexDatabase *Holding = nullptr;

// The local server has one writer at a time: a reading for update makes its transaction that one.
HoldWhatIsRead::HoldWhatIsRead(TJexDatabase &database)
    : FDatabase(database), FHolds(database.InTransaction() && Holding != &database)
{
    if (!FHolds)
        return;
    FDatabase.ExecuteCommand("SET TRANSACTION ISOLATION LEVEL REPEATABLE READ "
                             "SELECT ID FROM CFG_Lock WITH (UPDLOCK) WHERE 1 = 0");
    Holding = &database;
}

HoldWhatIsRead::~HoldWhatIsRead()
{
    if (!FHolds)
        return;
    Holding = nullptr;
    try {
        FDatabase.ExecuteCommand("SET TRANSACTION ISOLATION LEVEL READ COMMITTED");
    } catch (const std::exception &) {
        // The connection is lost, and its setting with it.
    }
}

bool SameQuestion(const QString &a, const QString &b)
{
    static const QRegularExpression values("'[^']*'|\\b\\d+\\b");
    return a == b || QString(a).remove(values) == QString(b).remove(values);
}

TNamedRow TShown::Read(TJexDatabase &database, const QString &statement)
{
    if (FAnswers.empty())
        FSince.start();
    const TNamedRow row = database.Row(statement);
    std::erase_if(FAnswers, [&](const Answer &answer) { return SameQuestion(answer.Statement, statement); });
    FAnswers.push_back({statement, row});
    return row;
}

void TShown::Expect(TJexDatabase &database, const char *advice) const
{
    if (FAnswers.empty())
        return;
    const HoldWhatIsRead hold(database);
    std::vector<TValueChanged> changes;
    for (const Answer &answer : FAnswers) {
        const TNamedRow now = database.Row(answer.Statement);
        std::ranges::copy(Changes(answer.Row, now), std::back_inserter(changes));
    }
    if (!changes.empty())
        RaiseNotAsShown(changes, {}, advice);
}
