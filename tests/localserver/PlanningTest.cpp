// Queries whose conditions may be left out by the caller must not read whole tables when he gives them.
#include "Batches.h"
#include "localserver/server/Sql.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

using namespace korvelsql;

namespace
{
// Rows that SQLite went through without an index, of all statements that a connection has kept.
int Scanned(sqlite3 *handle)
{
    int rows = 0;
    for (sqlite3_stmt *each = nullptr; (each = sqlite3_next_stmt(handle, each));)
        rows += sqlite3_stmt_status(each, SQLITE_STMTSTATUS_FULLSCAN_STEP, 1);
    return rows;
}

} // namespace

TEST(Planning, ConditionsOverVariablesAloneLeaveTheIndexInUse)
{
    const TestServer server;
    Client client(server);
    client("CREATE TABLE People (id int IDENTITY PRIMARY KEY, name varchar(20) NOT NULL, "
           "city varchar(20) NULL) CREATE INDEX ByName "
           "ON People (name) ;WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 500) "
           "INSERT People (name) SELECT 'name ' + CONVERT(varchar, x) FROM n OPTION (MAXRECURSION 0)");
    for (const char *condition :
         {"@name IS NULL OR name = @name", "name = ISNULL(@name, name)", "name = COALESCE(@name, name)",
          "name LIKE @name", "name LIKE @name + '%'", "@all = 1 OR name = @name",
          "(@name IS NULL AND city IS NULL) OR (NOT @name IS NULL AND name = @name)",
          "CASE @all WHEN 1 THEN city ELSE name END = @name"}) {
        const std::string text = std::string("DECLARE @name varchar(20), @all bit SET @name = 'name 7' SET @all = 0 "
                                             "SELECT COUNT(*) FROM People WHERE ") +
                                 condition;
        Scanned(client.connection->Handle());
        EXPECT_NE(client(text), "columns: ''\n0\n") << condition;
        EXPECT_LT(Scanned(client.connection->Handle()), 20) << condition;
    }
}

TEST(Planning, ShowsWhatSqliteIsGiven)
{
    const TestServer server;
    Client client(server);
    client("CREATE TABLE Job (id int NOT NULL)");
    client("SET SHOWPLAN_TEXT ON");
    EXPECT_NE(client("DELETE Job WHERE id = 1").find("columns: StmtText\nDELETE FROM"), std::string::npos);
    client("SET SHOWPLAN_TEXT OFF");
    EXPECT_EQ(client("SELECT COUNT(*) AS jobs FROM Job"), "columns: jobs\n0\n");
}

TEST(Planning, StatisticsKnowNewIndexes)
{
    const TestServer server;
    const auto indexes = [&server] {
        const std::unique_ptr<Connection> connection = server.Connect();
        return Sql(connection->Handle(), "SELECT 1 FROM cases.sqlite_stat1 WHERE idx = 'People.ByCity'").Row();
    };
    Client{server}("CREATE TABLE Notes (id int NOT NULL CONSTRAINT PK_Notes PRIMARY KEY, note varchar(90)) "
                   "CREATE FULLTEXT CATALOG Words CREATE FULLTEXT INDEX ON Notes (note) KEY INDEX PK_Notes ON Words "
                   "CREATE TABLE People (id int IDENTITY PRIMARY KEY, city varchar(20)) "
                   ";WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 2000) "
                   "INSERT People (city) SELECT 'city' FROM n OPTION (MAXRECURSION 0)");
    Client{server}("CREATE INDEX ByCity ON People (city)");
    EXPECT_TRUE(indexes());
}
