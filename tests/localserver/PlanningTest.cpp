// Queries whose conditions may be left out by the caller must not read whole tables when he gives them.
#include "Batches.h"
#include "localserver/server/Sql.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

using namespace korvelsql;

namespace
{
// Rows that SQLite went through without an index, or all its steps, of all statements that a connection has kept.
int Scanned(sqlite3 *handle, int what = SQLITE_STMTSTATUS_FULLSCAN_STEP)
{
    int rows = 0;
    for (sqlite3_stmt *each = nullptr; (each = sqlite3_next_stmt(handle, each));)
        rows += sqlite3_stmt_status(each, what, 1);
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

// Everybody has the same company: who looks people up by it reads all of them for each.
TEST(Planning, PeopleAreLookedUpInTemporaryTablesAndTriggers)
{
    const TestServer server;
    Client client(server);
    client("CREATE TABLE Pay (company int NOT NULL, person int PRIMARY KEY, rate int NOT NULL) "
           "CREATE TABLE Raise (person int, old int, new int) "
           ";WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 2000) "
           "INSERT Pay SELECT 1, x, 20 FROM n OPTION (MAXRECURSION 0)");
    client("CREATE TRIGGER Raised ON Pay FOR UPDATE AS INSERT Raise SELECT K.person, D.rate, I.rate "
           "FROM (SELECT person FROM inserted UNION SELECT person FROM deleted) K "
           "LEFT JOIN inserted I ON I.person = K.person LEFT JOIN deleted D ON D.person = K.person");
    for (const char *text : {"UPDATE Pay SET rate = 21",
                             "SELECT * INTO #pay FROM Pay SELECT SUM(rate) FROM Pay P WHERE EXISTS (SELECT * FROM #pay "
                             "T WHERE T.person = P.person AND T.company = P.company AND T.rate > P.rate)"}) {
        Scanned(client.connection->Handle(), SQLITE_STMTSTATUS_VM_STEP);
        client(text);
        EXPECT_LT(Scanned(client.connection->Handle(), SQLITE_STMTSTATUS_VM_STEP), 1'000'000) << text;
    }
}

TEST(Planning, FunctionsAreCalledOnceForAGroup)
{
    const TestServer server;
    Client client(server);
    client("CREATE TABLE Checks (batch int NOT NULL, amount int NOT NULL) "
           ";WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 2000) "
           "INSERT Checks SELECT x % 2, x FROM n OPTION (MAXRECURSION 0)");
    client("CREATE FUNCTION dbo.IsOpen (@batch int) RETURNS bit AS BEGIN "
           "IF (SELECT SUM(amount) FROM Checks WHERE batch = @batch) > 0 RETURN 1 RETURN 0 END");
    Scanned(client.connection->Handle());
    EXPECT_EQ(client("SELECT * FROM (SELECT batch, COUNT(*) AS checks FROM Checks GROUP BY batch) B "
                     "WHERE dbo.IsOpen(batch) = 1 ORDER BY batch"),
              "columns: batch | checks\n0 | 1000\n1 | 1000\n");
    EXPECT_LT(Scanned(client.connection->Handle()), 10'000);
}

TEST(Planning, TablesGrowBetweenStatistics)
{
    const TestServer server;
    Client{server}("CREATE TABLE Due (company int NOT NULL, person int NOT NULL, PRIMARY KEY (company, person)) "
                   "INSERT Due VALUES (1, 1)");
    Client client(server);
    client(";WITH n AS (SELECT 2 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 2000) "
           "INSERT Due SELECT 1, x FROM n OPTION (MAXRECURSION 0) SELECT * INTO #paid FROM Due");
    Scanned(client.connection->Handle());
    client("SELECT COUNT(*) FROM #paid P JOIN Due D ON D.person = P.person AND D.company = P.company");
    EXPECT_LT(Scanned(client.connection->Handle()), 10'000);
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

// OPTION (FAST n) sorts by keys alone and reads the rest of a row when its turn comes.
TEST(Planning, TheFirstRowsComeBeforeTheOthersAreRead)
{
    const TestServer server;
    Client client(server);
    client(
        "CREATE TABLE Town (code int PRIMARY KEY, name varchar(20)) INSERT Town VALUES (1, 'Troy'), (2, 'Salem') "
        "CREATE TABLE People (id int PRIMARY KEY, town int, pay int) "
        "INSERT People VALUES (1, 2, 7), (2, 1, 7), (3, NULL, 0), (4, 1, 5), (5, 3, 5) "
        "CREATE TABLE Phone (id int, number int) INSERT Phone VALUES (1, 11), (1, 12), (4, 41), (5, NULL), (5, NULL)");
    client("CREATE VIEW Living AS SELECT P.id, P.pay, T.name FROM People P LEFT JOIN Town T ON T.code = P.town");
    for (const std::string query :
         {"SELECT * FROM Living ORDER BY 3 DESC, id", "SELECT id, pay * 2 AS twice FROM People ORDER BY pay, id DESC",
          "SELECT L.name, F.number FROM Living L LEFT JOIN Phone F ON F.id = L.id ORDER BY L.id, F.number DESC",
          "SELECT T.name, P.id FROM Town T JOIN People P ON P.town = T.code JOIN Phone F ON F.id = P.id ORDER BY 2, 1",
          "SELECT P.id, Q.id AS other FROM People P JOIN People Q ON P.id = P.id AND Q.pay = P.pay ORDER BY 2 DESC, 1",
          "SELECT L.id, X.n FROM Living L JOIN (SELECT 1 AS n UNION SELECT 2) X ON X.n < L.id ORDER BY L.id, X.n DESC",
          "SELECT TOP 2 id FROM Living ORDER BY pay, id", "SELECT DISTINCT pay FROM Living ORDER BY 1 DESC",
          "SELECT pay, COUNT(*) AS n FROM Living GROUP BY pay ORDER BY pay"}) {
        const std::string plain = client(query);
        EXPECT_EQ(client(query + " OPTION (FAST 1)"), plain) << query;
    }
    // Nobody divides by the last one's pay before the others are there.
    const std::string failing = "SELECT id, 70 / pay AS part FROM People ORDER BY pay DESC, id";
    EXPECT_EQ(client(failing).find("10"), std::string::npos);
    EXPECT_NE(client(failing + " OPTION (FAST 1)").find("10"), std::string::npos);
}

// An index has the towns by name. It is of use where people are soon found who live there.
TEST(Planning, ManyRowsAreFoundInOrderAndAFewAreSorted)
{
    const TestServer server;
    Client client(server);
    client("CREATE TABLE Town (code int PRIMARY KEY, name varchar(20)) CREATE INDEX ByName ON Town (name) "
           "CREATE TABLE People (town int, pay int) CREATE INDEX ByPay ON People (pay, town) "
           ";WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 20000) "
           "INSERT Town SELECT x, 'town ' + CONVERT(varchar, x) FROM n OPTION (MAXRECURSION 0) "
           "INSERT People SELECT code, CASE WHEN name > 'town 9998' THEN 5 ELSE 4 END FROM Town");
    for (const auto &[pay, isSorted] : {std::pair("4", false), std::pair("5", true)}) {
        const std::string query = std::string("SELECT T.name FROM Town T JOIN People P ON P.town = T.code "
                                              "WHERE P.pay = ") +
                                  pay + " ORDER BY T.name";
        const std::string plain = client(query);
        Scanned(client.connection->Handle(), SQLITE_STMTSTATUS_SORT);
        EXPECT_EQ(client(query + " OPTION (FAST 100)"), plain);
        EXPECT_EQ(Scanned(client.connection->Handle(), SQLITE_STMTSTATUS_SORT) > 0, isSorted) << pay;
    }
}
