#include "foundation/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Odbc.h"
#include "foundation/database/ShutOut.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Logs.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <algorithm>
#include <cstdio>

namespace
{
// From here on the numbers are the system's own messages: shown even when they are only remarks.
constexpr int FirstOwnMessage = 100'000;
// A procedure's own words: what the user can't do and why. Nothing that anybody would have to mend.
constexpr int Refusal = 50'000;
constexpr int Denied = 229; // by GRANT and DENY; the object's name stands in the log
constexpr int DeniedColumn = 230;
constexpr int NoAccess = 916;
constexpr int DeadlockVictim = 1205;
constexpr int NoProcedure = 2812, NoFunction = 4121; // which the program calls: it may have been updated alone

bool IsNoise(int nativeError, const QString &text, bool report4628)
{
    static constexpr int noise[] = {944,   951,   1805,  1809,  1918,  1923,  2528,  3009,  3014,  3701,
                                    3738,  4035,  4039,  5701,  5703,  7998,  8153,  15023, 15025, 15298,
                                    15338, 15341, 15342, 15343, 15443, 15466, 15467, 15477, 15488, 15491};
    if (std::ranges::binary_search(noise, nativeError) || (nativeError == 4628 && !report4628))
        return true;
    if (nativeError == 22022 && (text.contains(u"because the job already has a pending request") ||
                                 text.contains(u"because the job is already running")))
        return true;
    return text.contains(u"CHECKPOINTing") || text.contains(u"Job applied") ||
           text.contains(u"sp_dboption command succeeded.");
}

// "[Vendor][Driver][SQL Server]Invalid object name 'x'.": the last tag is the source.
TMessageRecord ErrorRecord(const QString &text, int nativeError)
{
    TMessageRecord record{.MessageString = text, .Number = nativeError, .MsgType = mtInformation, .ShowSPR = true};
    qsizetype end;
    while (record.MessageString.startsWith(u'[') && (end = record.MessageString.indexOf(u']')) > 0) {
        record.Source = record.MessageString.mid(1, end - 1);
        record.MessageString.remove(0, end + 1);
    }
    const bool isDenied = nativeError == Denied || nativeError == DeniedColumn;
    if (nativeError == Refusal || nativeError == NoAccess || isDenied || nativeError == DeadlockVictim) {
        record.Source.clear();
        record.ShowSPR = false;
    }
    if (nativeError == 547 && text.toUpper().contains(u"CHECK_DATELETODAY_"))
        record.MessageString.prepend(QStringLiteral("The date specified must be on or before today.\r\n\r\n"));
    static const QRegularExpression referring(QStringLiteral(R"x(REFERENCE constraint .* table "(?:dbo\.)?(\w+)")x"));
    if (const auto match = referring.match(text); nativeError == 547 && match.hasMatch()) {
        static const QRegularExpression wordBegins(QStringLiteral("(?<=[a-z])(?=[A-Z])"));
        record.MessageString =
            QStringLiteral("This is in use and can't be deleted or renamed.\n\nIt is used in: %1.")
                .arg(match.captured(1).replace(wordBegins, QStringLiteral(" ")).replace(u'_', u' ').toLower());
    }
    // In the server's words one hardly sees that it is about what was typed.
    if (nativeError == 8115 || nativeError == 220 || nativeError == 232)
        record.MessageString.prepend("A number is too large for its field.\r\n\r\n");
    if (nativeError == 517)
        record.MessageString.prepend("A date is too far in the past or the future.\r\n\r\n");
    if (nativeError == 2627 || nativeError == 2601)
        record.MessageString.prepend("This is already there. Someone else may just have added it.\r\n\r\n");
    if (nativeError == 8152 || nativeError == 2628)
        record.MessageString.prepend("Some text is too long for its field.\r\n\r\n");
    if (nativeError == NoProcedure || nativeError == NoFunction)
        record.MessageString +=
            "\n\nIf the database was updated while you were working, please start Korvel again. Otherwise an administrator can update it.";
    if (nativeError == DeadlockVictim)
        record.MessageString = "Someone else was saving the same data. Nothing was saved. Please try again.";
    if (nativeError == NoAccess)
        record.MessageString = ShutOut;
    if (isDenied)
        record.MessageString =
            "You don't have permission for this. An administrator can give it to you in \"Manage Users\".";
    static const QRegularExpression closed(QStringLiteral("SELECT permission .* column '(\\w+)'"));
    if (const auto match = closed.match(text); nativeError == DeniedColumn && match.hasMatch())
        record.MessageString += QString("\n\nIt reads \"%1\". A query that names the columns it needs, "
                                        "also in COUNT, can leave that out.")
                                    .arg(match.captured(1));
    if (nativeError == DeniedColumn && text.contains(u"object 'History'")) // which the view of that name shows
        record.MessageString =
            "Some comments of the history are payroll related, and you don't have permission for them. "
            "A query finds the others in History instead of dbo.History.";
    return record;
}

// The driver's own words for it ("Unknown error") help nobody.
constexpr char ConnectionLost[] =
    "The connection to the database was lost, and the last command was not carried out.\r\n\r\nWhat you have typed is still here. When the server is available again, please try again.";
constexpr char CommitUnconfirmed[] =
    "The connection to the database was lost before the server confirmed that your changes were saved.\r\n\r\nWhat you have typed is still here. When the server is available again, please look whether your changes are there before you save them again.";

bool IsLost(SQLHDBC connection)
{
    SQLUINTEGER dead = SQL_CD_FALSE;
    return SQL_SUCCEEDED(SQLGetConnectAttrW(connection, SQL_ATTR_CONNECTION_DEAD, &dead, 0, nullptr)) &&
           dead == SQL_CD_TRUE;
}

void Show(const TMessageList &messages)
{
    if (Hooks::ShowMessages) {
        Hooks::ShowMessages(messages);
        return;
    }
    for (const TMessageRecord &message : messages)
        std::fprintf(stderr, "%s\n", qPrintable(message.MessageString));
}
} // namespace

bool TJexDatabase::CheckODBCError(void *statementHandle, TMessageList *errors) const
{
    TMessageList own;
    TMessageList &list = errors ? *errors : own;
    bool failed = false;
    SQLSMALLINT number = 1;
    for (;; ++number) {
        SQLWCHAR state[6] = {}, buffer[4096];
        SQLINTEGER nativeError = 0;
        SQLSMALLINT length = 0;
        const int code = SQLGetDiagRecW(statementHandle ? SQL_HANDLE_STMT : SQL_HANDLE_DBC,
                                        statementHandle ? statementHandle : FConnection, number, state, &nativeError,
                                        buffer, std::size(buffer), &length);
        if (!SQL_SUCCEEDED(code))
            break;
        const QString text = FromWide(buffer, std::min<qsizetype>(length, std::size(buffer) - 1));
        const QString stateText = FromWide(state, 5);
        if (stateText == u"00000")
            continue;
        const QString line =
            text + QStringLiteral("  [Native Error=%1 ODBC State Code=%2]").arg(nativeError).arg(stateText);
        LogCmd(line);
        LogMessage(line);
        // States of class 01 are remarks: a printed text, a changed database.
        const bool isRemark = stateText.startsWith(u"01");
        if ((isRemark && nativeError < FirstOwnMessage) || IsNoise(nativeError, text, FIsReport4628))
            continue;
        if (const TMessageRecord record = ErrorRecord(text, nativeError); // a list may have it in each row
            std::ranges::find(list, record.MessageString, &TMessageRecord::MessageString) == list.end())
            list.append(record);
        failed = failed || !isRemark;
    }
    FTransactionMayBeOver |= failed && FTransactionLevel > 0;
    FLost |= failed && FActive && IsLost(FConnection);
    if (failed && FLost)
        list = {{.MessageString = QString::fromLatin1(FCommits && statementHandle ? CommitUnconfirmed : ConnectionLost),
                 .MsgType = mtError}};
    const bool isDeadlock = std::ranges::find(list, DeadlockVictim, &TMessageRecord::Number) != list.end();
    if (!list.isEmpty() && FDisplayErrors && !(isDeadlock && FTriesAgain))
        Show(list);
    if (isDeadlock)
        throw EDeadlock(list.first().MessageString);
    if (failed)
        throw ESQLError(list.first().MessageString);
    return number > 1;
}

void TJexDatabase::TellOfLostConnection() const
{
    const QString text = QString::fromLatin1(ConnectionLost);
    if (FDisplayErrors)
        Show({{.MessageString = text, .MsgType = mtError}});
    throw ESQLError(text);
}

void RaiseSQLError(const QString &text)
{
    LogCmd(text);
    ShowText(text, mtError, QCoreApplication::applicationName() + QStringLiteral("  - Internal SQL Component Error"));
    throw ESQLError(text);
}

void ShowText(const QString &text, TMessageType type, const QString &caption)
{
    const QString program = QCoreApplication::applicationName();
    const TMessageRecord message{
        .MessageString = text, .Caption = caption.isEmpty() ? program : caption, .Source = program, .MsgType = type};
    if (Hooks::ShowMessage)
        Hooks::ShowMessage(message);
    else
        std::fprintf(stderr, "%s\n", qPrintable(text));
}
