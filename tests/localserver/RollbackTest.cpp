// #tables and table variables of calls that ended in a rollback: their place may go to others.
#include "Batches.h"

#include <gtest/gtest.h>
#include <random>

using namespace korvelsql;

namespace
{
// Procedures with #tables and table variables of many shapes; each fails in its midst when asked to.
std::vector<std::string> Procedures(std::mt19937 &random, int count)
{
    const auto upTo = [&](int most) { return std::uniform_int_distribution(1, most)(random); };
    std::vector<std::string> texts;
    for (int number = 0; number < count; ++number) {
        std::string text = "CREATE PROCEDURE p" + std::to_string(number) + " @fail bit AS ", checks, last;
        for (int t = 0, tables = 1 + upTo(5); t < tables; ++t) {
            std::string defined, values, copied;
            for (int i = 0, columns = upTo(6); i < columns; ++i) {
                const std::string column = "c" + std::to_string(number) + std::to_string(t) + std::to_string(i);
                defined += (i ? ", " : "") + column + " int NULL";
                values += i ? ", 1" : "1";
                copied += (i ? ", 1 AS " : "1 AS ") + column;
            }
            std::string name = "#t" + std::to_string(t);
            const int kind = upTo(3);
            if (kind == 1 && !last.empty()) {
                text += "SELECT " + copied + " INTO " + name + " FROM " + last + " ";
            } else {
                if (kind == 2)
                    name[0] = '@';
                text += (kind == 2 ? "DECLARE " + name + " TABLE (" : "CREATE TABLE " + name + " (") + defined +
                        ") INSERT " + name + " VALUES (" + values + ") ";
            }
            checks +=
                "IF (SELECT SUM(" + defined.substr(0, defined.find(' ')) + ") FROM " + name + ") <> 1 PRINT 'wrong' ";
            last = name;
        }
        texts.push_back(text + "INSERT Entries VALUES (1) IF @fail = 1 INSERT Entries VALUES (NULL) " + checks);
    }
    return texts;
}

} // namespace

TEST(Rollback, FailedCallsLeaveNothingToTheNext)
{
    const TestServer server;
    Client client(server);
    client("SET XACT_ABORT ON SET NOCOUNT ON CREATE TABLE Entries (n int NOT NULL)");
    std::mt19937 random(1);
    const std::vector<std::string> procedures = Procedures(random, 20);
    for (const std::string &procedure : procedures)
        ASSERT_EQ(client(procedure), "") << procedure << client.messages;
    for (int i = 0; i < 600; ++i) {
        const std::size_t number = random() % procedures.size();
        const bool fails = random() % 5 < 2;
        ASSERT_EQ(client("BEGIN TRANSACTION EXEC p" + std::to_string(number) + (fails ? " 1" : " 0") + " COMMIT"),
                  fails ? "error: 515\n" : "")
            << i << procedures[number] << client.messages;
        ASSERT_EQ(client.messages.find("wrong"), std::string::npos) << procedures[number];
    }
}

TEST(Rollback, TablesAreAsTheyWere)
{
    const TestServer server;
    Client client(server);
    client("SET NOCOUNT ON CREATE TABLE Entries (n int NOT NULL PRIMARY KEY)");
    client("CREATE PROCEDURE Tries AS DECLARE @told TABLE (what nvarchar(20) NOT NULL) INSERT @told VALUES (N'before') "
           "SAVE TRANSACTION here INSERT Entries VALUES (1) INSERT @told VALUES (N'after') ROLLBACK TRANSACTION here "
           "SELECT what FROM @told ROLLBACK SELECT what, @@TRANCOUNT AS level FROM @told");
    client("CREATE TRIGGER Counted ON Entries AFTER INSERT AS CREATE TABLE #seen (n int) INSERT #seen SELECT n FROM "
           "inserted IF EXISTS (SELECT * FROM #seen WHERE n < 0) RAISERROR ('Refused', 16, 1)");

    // A table variable keeps what it holds, even one that was made within the transaction.
    EXPECT_EQ(client("BEGIN TRANSACTION INSERT Entries VALUES (2) EXEC Tries"),
              "columns: what\nbefore\nafter\ncolumns: what | level\nbefore | 0\nafter | 0\nerror: 266\n");
    // A statement that fails takes the tables of its triggers along.
    client("SET XACT_ABORT OFF");
    for (int i = 0; i < 3; ++i) {
        client("INSERT Entries SELECT 3 UNION ALL SELECT 3");
        EXPECT_EQ(client("INSERT Entries VALUES (3) DELETE Entries"), "") << client.messages;
    }
    // What was dropped within the transaction is back; what was made is gone.
    client("CREATE TABLE #old (a int) INSERT #old VALUES (1)");
    EXPECT_EQ(client("BEGIN TRANSACTION INSERT Entries VALUES (4) DROP TABLE #old CREATE TABLE #new (b int) ROLLBACK "
                     "SELECT a, OBJECT_ID('tempdb..#new') AS made FROM #old"),
              "columns: a | made\n1 | NULL\n");
    client("SELECT 1 / (n - 4) AS x INTO #half FROM (SELECT 5 AS n UNION ALL SELECT 4) r");
    EXPECT_EQ(client("SELECT 1 AS x INTO #half SELECT x FROM #half"), "columns: x\n1\n") << client.messages;
}
