// The local server beside plain SQLite on the same file: each figure also tells how many times SQLite's own it is, and
// how many are allowed.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <random>
#include <sql.h>
#include <sqlext.h>
#include <sqlite3.h>
#include <stdexcept>
#include <string>

namespace
{

using Clock = std::chrono::steady_clock;

double Seconds(const std::function<void()> &work)
{
    const auto start = Clock::now();
    work();
    return std::chrono::duration<double>(Clock::now() - start).count();
}

SQLCHAR *Narrow(const std::string &text)
{
    return reinterpret_cast<SQLCHAR *>(const_cast<char *>(text.c_str()));
}

// ---------------------------------------------------------------- the local server, through the driver manager

class Server
{
public:
    explicit Server(const std::string &folder)
    {
        SQLAllocHandle(SQL_HANDLE_ENV, nullptr, &environment);
        SQLSetEnvAttr(environment, SQL_ATTR_ODBC_VERSION, reinterpret_cast<SQLPOINTER>(SQL_OV_ODBC3), 0);
        SQLAllocHandle(SQL_HANDLE_DBC, environment, &connection);
        const std::string text =
            "Driver=" KORVEL_BUILD_DIR "/lib/libkorvelsql.so;Server=" + folder + ";Database=bench;UID=sa;PWD=Try-0ut";
        Check(SQLDriverConnect(connection, nullptr, Narrow(text), SQL_NTS, nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT),
              SQL_HANDLE_DBC, connection);
        SQLAllocHandle(SQL_HANDLE_STMT, connection, &statement);
    }
    ~Server()
    {
        SQLFreeHandle(SQL_HANDLE_STMT, statement);
        SQLDisconnect(connection);
        SQLFreeHandle(SQL_HANDLE_DBC, connection);
        SQLFreeHandle(SQL_HANDLE_ENV, environment);
    }
    Server(const Server &) = delete;
    Server &operator=(const Server &) = delete;

    // Runs a batch and reads everything that it answers.
    int Run(const std::string &text)
    {
        int rows = 0;
        SQLRETURN result = SQLExecDirect(statement, Narrow(text), SQL_NTS);
        for (; result != SQL_NO_DATA; result = SQLMoreResults(statement)) {
            Check(result, SQL_HANDLE_STMT, statement);
            SQLSMALLINT columns = 0;
            SQLNumResultCols(statement, &columns);
            while (columns > 0 && SQL_SUCCEEDED(SQLFetch(statement))) {
                char value[256];
                SQLLEN length;
                for (SQLSMALLINT i = 1; i <= columns; ++i)
                    SQLGetData(statement, static_cast<SQLUSMALLINT>(i), SQL_C_CHAR, value, sizeof value, &length);
                ++rows;
            }
        }
        SQLFreeStmt(statement, SQL_CLOSE);
        return rows;
    }

private:
    static void Check(SQLRETURN result, SQLSMALLINT kind, SQLHANDLE handle)
    {
        if (SQL_SUCCEEDED(result))
            return;
        SQLCHAR state[6], text[512];
        SQLINTEGER native;
        SQLGetDiagRec(kind, handle, 1, state, &native, text, sizeof text, nullptr);
        throw std::runtime_error(reinterpret_cast<char *>(text));
    }

    SQLHENV environment = nullptr;
    SQLHDBC connection = nullptr;
    SQLHSTMT statement = nullptr;
};

// ---------------------------------------------------------------- SQLite on the same file

class Plain
{
public:
    explicit Plain(const std::string &path)
    {
        sqlite3_open_v2(path.c_str(), &db, SQLITE_OPEN_READWRITE, nullptr);
        sqlite3_create_collation(
            db, "KORVEL", SQLITE_UTF8, nullptr, [](void *, int a, const void *x, int b, const void *y) {
                return sqlite3_strnicmp(static_cast<const char *>(x), static_cast<const char *>(y), std::max(a, b));
            });
    }
    ~Plain() { sqlite3_close(db); }
    Plain(const Plain &) = delete;
    Plain &operator=(const Plain &) = delete;

    int Run(const std::string &text)
    {
        sqlite3_stmt *statement = nullptr;
        if (sqlite3_prepare_v2(db, text.c_str(), -1, &statement, nullptr) != SQLITE_OK)
            throw std::runtime_error(sqlite3_errmsg(db));
        int rows = 0;
        while (sqlite3_step(statement) == SQLITE_ROW) {
            for (int i = 0; i < sqlite3_column_count(statement); ++i)
                benchmark::DoNotOptimize(sqlite3_column_text(statement, i));
            ++rows;
        }
        sqlite3_finalize(statement);
        return rows;
    }
    sqlite3 *Handle() const { return db; }

private:
    sqlite3 *db = nullptr;
};

struct Folder {
    Folder()
    {
        char name[] = "/tmp/korvel-bench-XXXXXX";
        path = mkdtemp(name);
    }
    ~Folder() { std::filesystem::remove_all(path); }
    std::string path;
};

// A million timecards of 20,000 employees in 50 branches.
const std::string &Filled()
{
    static const Folder folder;
    static const bool isFilled = [] {
        Server server(folder.path);
        server.Run("CREATE TABLE Employee (ID int NOT NULL PRIMARY KEY, First_Name varchar(20) NOT NULL, "
                   "Last_Name varchar(25) NOT NULL, City varchar(30) NULL, Rate money NOT NULL, Hired datetime NULL, "
                   "Active bit NOT NULL)");
        server.Run("CREATE TABLE Timecard (ID int NOT NULL PRIMARY KEY, Employee int NOT NULL, Branch int NOT NULL, "
                   "Amount money NOT NULL)");
        server.Run("DECLARE @i int SET @i = 0 BEGIN TRANSACTION WHILE @i < 20000 BEGIN SET @i = @i + 1 "
                   "INSERT Employee VALUES (@i, 'First', 'Last', 'Portland', 12.5, '5/1/2009', 1) "
                   "END COMMIT TRANSACTION");
        server.Run("WITH Ten (n) AS (SELECT 0 UNION ALL SELECT 1 UNION ALL SELECT 2 UNION ALL SELECT 3 "
                   "UNION ALL SELECT 4 UNION ALL SELECT 5 UNION ALL SELECT 6 UNION ALL SELECT 7 UNION ALL SELECT 8 "
                   "UNION ALL SELECT 9) INSERT Timecard SELECT x, x % 20000 + 1, x % 50, x % 1000 "
                   "FROM (SELECT a.n + 10 * b.n + 100 * c.n + 1000 * d.n + 10000 * e.n + 100000 * f.n AS x "
                   "FROM Ten a, Ten b, Ten c, Ten d, Ten e, Ten f) numbers");
        return true;
    }();
    (void)isFilled;
    return folder.path;
}

void Compare(benchmark::State &state, double own, double sqlite, double allowed)
{
    state.counters["sqlite_us"] = sqlite * 1e6;
    state.counters["times"] = own / sqlite;
    state.counters["allowed"] = allowed;
}

// ---------------------------------------------------------------- the figures

void ServerConnect(benchmark::State &state)
{
    Server first(Filled()); // the first check of a password in a process takes its time on purpose
    for (auto _ : state)
        Server server(Filled());
    state.counters["allowed_ms"] = 20;
}
BENCHMARK(ServerConnect)->Unit(benchmark::kMillisecond)->MinTime(0.2);

void ServerSelectByKey(benchmark::State &state)
{
    Server server(Filled());
    Plain plain(Filled() + "/bench.db");
    std::mt19937 random(1);
    const auto query = [&] { return "SELECT * FROM Employee WHERE ID = " + std::to_string(random() % 20000 + 1); };
    int count = 0;
    const double own = Seconds([&] {
        for (auto _ : state) {
            server.Run(query());
            ++count;
        }
    });
    const double sqlite = Seconds([&] {
        for (int i = 0; i < count; ++i)
            plain.Run(query());
    });
    Compare(state, own / count, sqlite / count, 4);
}
BENCHMARK(ServerSelectByKey)->Unit(benchmark::kMicrosecond);

void ServerSumByGroup(benchmark::State &state)
{
    Server server(Filled());
    Plain plain(Filled() + "/bench.db");
    const std::string query = "SELECT Branch, SUM(Amount) FROM Timecard GROUP BY Branch";
    server.Run(query);
    plain.Run(query);
    double own = 0, sqlite = 0;
    for (auto _ : state) {
        own += Seconds([&] { server.Run(query); });
        state.PauseTiming();
        sqlite += Seconds([&] { plain.Run(query); });
        state.ResumeTiming();
    }
    Compare(state, own / double(state.iterations()), sqlite / double(state.iterations()), 1.5);
}
BENCHMARK(ServerSumByGroup)->Unit(benchmark::kMillisecond);

void ServerInsertByProcedure(benchmark::State &state)
{
    Server server(Filled());
    Plain plain(Filled() + "/bench.db");
    server.Run("IF OBJECT_ID('Posting') IS NULL CREATE TABLE Posting (ID int NOT NULL PRIMARY KEY, "
               "Account varchar(10) NOT NULL, Amount money NOT NULL)");
    server.Run("IF OBJECT_ID('Post') IS NOT NULL DROP PROCEDURE Post");
    server.Run("CREATE PROCEDURE Post @Count int AS SET NOCOUNT ON DECLARE @i int SET @i = 0 "
               "BEGIN TRANSACTION WHILE @i < @Count BEGIN SET @i = @i + 1 INSERT Posting (ID, Account, Amount) "
               "VALUES (@i, '4000', @i) END COMMIT TRANSACTION");
    plain.Run("CREATE TABLE IF NOT EXISTS PlainPosting (ID INTEGER PRIMARY KEY, Account TEXT, Amount INTEGER)");
    double own = 0, sqlite = 0;
    for (auto _ : state) {
        state.PauseTiming();
        server.Run("DELETE Posting");
        plain.Run("DELETE FROM PlainPosting");
        state.ResumeTiming();
        own += Seconds([&] { server.Run("EXEC Post 100000"); });
        state.PauseTiming();
        sqlite += Seconds([&] {
            plain.Run("BEGIN IMMEDIATE");
            sqlite3_stmt *insert = nullptr;
            sqlite3_prepare_v2(plain.Handle(), "INSERT INTO PlainPosting VALUES (?, ?, ?)", -1, &insert, nullptr);
            for (int i = 1; i <= 100000; ++i) {
                sqlite3_bind_int(insert, 1, i);
                sqlite3_bind_text(insert, 2, "4000", 4, SQLITE_STATIC);
                sqlite3_bind_int64(insert, 3, i * 10000LL);
                sqlite3_step(insert);
                sqlite3_reset(insert);
            }
            sqlite3_finalize(insert);
            plain.Run("COMMIT");
        });
        state.ResumeTiming();
    }
    Compare(state, own / double(state.iterations()), sqlite / double(state.iterations()), 4);
}
BENCHMARK(ServerInsertByProcedure)->Unit(benchmark::kMillisecond);

void ServerLoadSchema(benchmark::State &state)
{
    for (auto _ : state) {
        const Folder folder;
        Server server(folder.path);
        state.SetIterationTime(Seconds([&] {
            for (int i = 0; i < 600; ++i) {
                std::string columns;
                for (int c = 0; c < 20; ++c)
                    columns += ", Field_" + std::to_string(c) +
                               (c % 3 == 0   ? " varchar(40) NULL"
                                : c % 3 == 1 ? " money NULL"
                                             : " datetime NULL");
                const std::string name = "Table_" + std::to_string(i);
                server.Run("CREATE TABLE " + name + " (ID char(8) NOT NULL CONSTRAINT PK_" + name + " PRIMARY KEY" +
                           columns + ")");
            }
            for (int i = 0; i < 700; ++i) {
                const std::string table = "Table_" + std::to_string(i % 600);
                server.Run(
                    "CREATE PROCEDURE Procedure_" + std::to_string(i) +
                    " @ID char(8), @Amount money = NULL AS SET NOCOUNT ON IF EXISTS (SELECT * FROM " + table +
                    " WHERE ID = @ID) UPDATE " + table +
                    " SET Field_1 = ISNULL(@Amount, Field_1) WHERE ID = @ID ELSE INSERT " + table +
                    " (ID, Field_1) VALUES (@ID, @Amount) SELECT t.ID, t.Field_0, CASE WHEN t.Field_1 > 100 THEN 'much' ELSE 'little' END AS Size FROM " +
                    table + " t WHERE t.ID = @ID");
            }
        }));
    }
    state.counters["allowed_s"] = 10;
}
BENCHMARK(ServerLoadSchema)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(1);

} // namespace
