// The ODBC driver, called as the program, isql, LibreOffice and Python's pyodbc call it.
#include "Odbc.h"

#include <atomic>
#include <chrono>
#include <cstring>
#include <pwd.h>
#include <thread>
#include <unistd.h>

TEST_F(OdbcTest, TellsWhatProgramsWantToKnow)
{
    const OdbcConnection db(folder);
    ASSERT_TRUE(SQL_SUCCEEDED(db.result)) << db.errors.front().text;
    const auto info = [&](SQLUSMALLINT code) {
        char text[256] = "";
        SQLGetInfo(db, code, text, sizeof text, nullptr);
        return std::string(text);
    };
    // Compared character by character with these oldest versions.
    EXPECT_GE(info(SQL_ODBC_VER), "03.50");
    EXPECT_GE(info(SQL_DRIVER_VER), "03.60.0319");
    EXPECT_GE(info(SQL_DBMS_VER), "07.00.0961");
    EXPECT_EQ(info(SQL_SERVER_NAME), folder);
    EXPECT_EQ(info(SQL_DATABASE_NAME), "payroll");
    SQLINTEGER isTrusted = -1;
    EXPECT_EQ(SQLGetConnectAttr(db, 1203, &isTrusted, 0, nullptr), SQL_SUCCESS);
    EXPECT_EQ(isTrusted, 0);
}

TEST_F(OdbcTest, RefusesWithSqlServersNumbers)
{
    {
        const OdbcConnection first(folder);
    }
    const OdbcConnection wrong(folder, "UID=sa;PWD=wrong"), unknown("elsewhere", "UID=sa;PWD=secret");
    ASSERT_EQ(wrong.result, SQL_ERROR);
    EXPECT_EQ(wrong.errors.front().native, 18456);
    EXPECT_EQ(wrong.errors.front().state, "28000");
    EXPECT_EQ(wrong.errors.front().text, "[Korvel][SQL Server Driver][SQL Server]Login failed for user 'sa'.");
    ASSERT_EQ(unknown.result, SQL_ERROR);
    EXPECT_EQ(unknown.errors.front().native, 17);
}

TEST_F(OdbcTest, EveryResultOfABatchComesInItsOrder)
{
    const OdbcConnection db(folder);
    OdbcStatement statement(db);
    ASSERT_EQ(statement.Run("CREATE TABLE Check_Run (No int NOT NULL) INSERT Check_Run VALUES (7) SELECT No "
                            "FROM Check_Run RAISERROR ('Stop here', 16, 1) SELECT 2 AS last"),
              SQL_SUCCESS);
    SQLLEN count = 0;
    SQLRowCount(statement, &count);
    EXPECT_EQ(count, 1);
    ASSERT_EQ(SQLMoreResults(statement), SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS);
    EXPECT_EQ(statement.Text(1), "7");
    EXPECT_EQ(SQLMoreResults(statement), SQL_ERROR);
    EXPECT_EQ(statement.Number(), 50000);
    ASSERT_EQ(SQLMoreResults(statement), SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS);
    EXPECT_EQ(statement.Text(1), "2");
    EXPECT_EQ(SQLMoreResults(statement), SQL_NO_DATA);
}

// A server elsewhere sends one result after the other; a second statement would have to wait for ever.
TEST_F(OdbcTest, AConnectionIsBusyUntilItsResultsAreReadOrClosed)
{
    const OdbcConnection db(folder);
    OdbcStatement first(db), second(db);
    first.Run("SELECT 1 AS a");
    EXPECT_EQ(second.Run("SELECT 2 AS a"), SQL_ERROR);
    EXPECT_EQ(second.Errors().front().state, "HY000");
    while (SQLFetch(first) == SQL_SUCCESS) {
    }
    EXPECT_EQ(second.Run("SELECT 2 AS a"), SQL_SUCCESS);
    SQLFreeStmt(second, SQL_CLOSE);
    EXPECT_EQ(first.Run("SELECT 3 AS a"), SQL_SUCCESS);
}

TEST_F(OdbcTest, AProcedureGivesItsReturnValueAndOutputs)
{
    OdbcConnection db(folder);
    db.Run("CREATE PROCEDURE Raise_Pay @ID char(8), @Rate money OUTPUT, @Note text = NULL AS "
           "SELECT @ID AS ID, DATALENGTH(@Note) AS Size SET @Rate = @Rate * 1.1 RETURN 42");
    OdbcStatement statement(db);
    SQLINTEGER answer = 0;
    char id[] = "00001234", rate[32] = "10.50";
    SQLLEN answerLength = 0, idLength = SQL_NTS, rateLength = SQL_NTS, noteLength = SQL_LEN_DATA_AT_EXEC(5000);
    SQLBindParameter(statement, 1, SQL_PARAM_OUTPUT, SQL_C_SLONG, SQL_INTEGER, 0, 0, &answer, 0, &answerLength);
    SQLBindParameter(statement, 2, SQL_PARAM_INPUT, SQL_C_CHAR, SQL_VARCHAR, 8, 0, id, sizeof id, &idLength);
    SQLBindParameter(statement, 3, SQL_PARAM_INPUT_OUTPUT, SQL_C_CHAR, SQL_DECIMAL, 19, 4, rate, sizeof rate,
                     &rateLength);
    SQLBindParameter(statement, 4, SQL_PARAM_INPUT, SQL_C_CHAR, SQL_LONGVARCHAR, 0, 0, &noteLength, 0, &noteLength);
    ASSERT_EQ(statement.Run("{ ?=CALL Raise_Pay ( ? , ? , ? ) }"), SQL_NEED_DATA);
    SQLPOINTER token = nullptr;
    ASSERT_EQ(SQLParamData(statement, &token), SQL_NEED_DATA);
    EXPECT_EQ(token, &noteLength);
    std::string chunk(2048, 'x');
    for (SQLLEN size : {2048, 2048, 904})
        SQLPutData(statement, chunk.data(), size);
    ASSERT_EQ(SQLParamData(statement, &token), SQL_SUCCESS) << statement.Errors().front().text;
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS);
    EXPECT_EQ(statement.Text(1), "00001234");
    EXPECT_EQ(statement.Text(2), "5000");
    EXPECT_EQ(SQLMoreResults(statement), SQL_NO_DATA);
    EXPECT_EQ(answer, 42);
    EXPECT_STREQ(rate, "11.5500");
}

TEST_F(OdbcTest, AProceduresParametersAreToldWithTheirTypeNames)
{
    OdbcConnection db(folder, "Database=payroll;UID=sa;PWD=secret", SQL_OV_ODBC2);
    db.Run("EXEC sp_addtype JexD_YESNO, 'tinyint', 'NOT NULL'");
    db.Run("CREATE PROCEDURE Save_Order @Order_ID char(8), @Start datetime, @Active JexD_YESNO, "
           "@Total money OUTPUT AS RETURN 0");
    OdbcStatement statement(db);
    ASSERT_EQ(SQLProcedureColumns(statement, nullptr, 0, nullptr, 0, Narrow("SAVE_ORDER"), SQL_NTS, nullptr, 0),
              SQL_SUCCESS);
    std::string told;
    while (SQLFetch(statement) == SQL_SUCCESS)
        for (SQLUSMALLINT column : {4, 5, 6, 7, 8})
            told += statement.Text(column) + (column == 8 ? "\n" : " ");
    EXPECT_EQ(told, "@RETURN_VALUE 5 4 int 10\n"
                    "@Order_ID 1 1 char 8\n"
                    "@Start 1 11 datetime 23\n"
                    "@Active 1 -6 JexD_YESNO 3\n"
                    "@Total 2 3 money 19\n");
}

TEST_F(OdbcTest, LongValuesComeInPieces)
{
    const OdbcConnection db(folder);
    OdbcStatement statement(db);
    ASSERT_EQ(
        statement.Run(
            "SELECT REPLICATE(CONVERT(varchar(max), 'abcde'), 1000), CONVERT(varbinary(max), 0x010203), NULL, ''"),
        SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS);
    char part[2048];
    SQLLEN length = 0;
    EXPECT_EQ(SQLGetData(statement, 1, SQL_C_CHAR, part, 0, &length), SQL_SUCCESS_WITH_INFO);
    EXPECT_EQ(length, 5000);
    std::vector<std::pair<SQLLEN, std::size_t>> pieces;
    while (SQL_SUCCEEDED(SQLGetData(statement, 1, SQL_C_CHAR, part, sizeof part, &length)))
        pieces.emplace_back(length, std::strlen(part));
    EXPECT_EQ(pieces, (std::vector<std::pair<SQLLEN, std::size_t>>{{5000, 2047}, {2953, 2047}, {906, 906}}));
    EXPECT_EQ(SQLGetData(statement, 2, SQL_C_BINARY, part, sizeof part, &length), SQL_SUCCESS);
    EXPECT_EQ(std::string(part, 3), "\x01\x02\x03");
    EXPECT_EQ(SQLGetData(statement, 3, SQL_C_CHAR, part, 0, &length), SQL_SUCCESS);
    EXPECT_EQ(length, SQL_NULL_DATA);
    EXPECT_EQ(SQLGetData(statement, 4, SQL_C_CHAR, part, 0, &length), SQL_SUCCESS);
    EXPECT_EQ(length, 0);
}

TEST_F(OdbcTest, RowsAreReadManyAtOnceAndInAnyDirection)
{
    OdbcConnection db(folder);
    db.Run("CREATE TABLE Day (No int NOT NULL, Name varchar(10) NULL) INSERT Day VALUES (1, 'Monday') INSERT Day "
           "VALUES (2, NULL) INSERT Day VALUES (3, 'Wednesday')");
    OdbcStatement statement(db);
    SQLSetStmtAttr(statement, SQL_ATTR_CURSOR_TYPE, reinterpret_cast<SQLPOINTER>(SQL_CURSOR_STATIC), 0);
    SQLSetStmtAttr(statement, SQL_ATTR_ROW_ARRAY_SIZE, reinterpret_cast<SQLPOINTER>(2), 0);
    SQLULEN fetched = 0;
    SQLSetStmtAttr(statement, SQL_ATTR_ROWS_FETCHED_PTR, &fetched, 0);
    SQLINTEGER numbers[2];
    char names[2][7];
    SQLLEN lengths[2];
    SQLBindCol(statement, 1, SQL_C_SLONG, numbers, 0, nullptr);
    SQLBindCol(statement, 2, SQL_C_CHAR, names, sizeof names[0], lengths);
    ASSERT_EQ(statement.Run("SELECT No, Name FROM Day ORDER BY No"), SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS);
    EXPECT_EQ(fetched, 2u);
    EXPECT_EQ(numbers[1], 2);
    EXPECT_EQ(lengths[1], SQL_NULL_DATA);
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS_WITH_INFO);
    EXPECT_EQ(statement.Errors().front().state, "01004");
    EXPECT_STREQ(names[0], "Wednes");
    EXPECT_EQ(lengths[0], 9);
    EXPECT_EQ(SQLFetch(statement), SQL_NO_DATA);
    ASSERT_EQ(SQLFetchScroll(statement, SQL_FETCH_FIRST, 0), SQL_SUCCESS);
    EXPECT_EQ(numbers[0], 1);
    ASSERT_EQ(SQLFetchScroll(statement, SQL_FETCH_ABSOLUTE, -1), SQL_SUCCESS_WITH_INFO);
    EXPECT_EQ(numbers[0], 3);
}

TEST_F(OdbcTest, AnArrayOfParametersRunsOnceForEach)
{
    OdbcConnection db(folder);
    db.Run("CREATE TABLE Branch (ID int NOT NULL PRIMARY KEY, Name nvarchar(20) NULL)");
    OdbcStatement statement(db);
    SQLINTEGER ids[] = {1, 2, 3};
    SQLLEN lengths[] = {SQL_NTS, SQL_NULL_DATA, SQL_NTS};
    SQLWCHAR names[3][6] = {{'Z', 0xFC, 'r', 'i'}, {}, {'B', 'e', 'r', 'n'}};
    SQLSetStmtAttr(statement, SQL_ATTR_PARAMSET_SIZE, reinterpret_cast<SQLPOINTER>(3), 0);
    SQLBindParameter(statement, 1, SQL_PARAM_INPUT, SQL_C_SLONG, SQL_INTEGER, 0, 0, ids, 0, nullptr);
    SQLBindParameter(statement, 2, SQL_PARAM_INPUT, SQL_C_WCHAR, SQL_WVARCHAR, 20, 0, names, sizeof names[0], lengths);
    ASSERT_EQ(statement.Run("INSERT Branch VALUES (?, ?)"), SQL_SUCCESS) << statement.Errors().front().text;
    SQLLEN count = 0;
    SQLRowCount(statement, &count);
    EXPECT_EQ(count, 3);
    EXPECT_EQ(db.Value("SELECT Name FROM Branch WHERE ID = 1"), "Z\xC3\xBCri");
    EXPECT_EQ(db.Value("SELECT COUNT(*) FROM Branch WHERE Name IS NULL"), "1");
    db.Run("UPDATE Branch SET Name = 'Gen\xE8ve' WHERE ID = 3"); // from a program that doesn't speak UTF-8
    EXPECT_EQ(db.Value("SELECT Name FROM Branch WHERE ID = 3"), "Gen\xC3\xA8ve");
}

TEST_F(OdbcTest, TextsMayHoldWhatLooksLikeAMarkerOrAnEscape)
{
    const OdbcConnection db(folder);
    OdbcStatement statement(db);
    SQLINTEGER number = 5;
    SQLBindParameter(statement, 1, SQL_PARAM_INPUT, SQL_C_SLONG, SQL_INTEGER, 0, 0, &number, 0, nullptr);
    ASSERT_EQ(statement.Run("SELECT 'who''s {there}?', /* ? */ ? + 1, {d '2026-02-28'}, {fn UCASE('x')} AS [a?] -- ?"),
              SQL_SUCCESS)
        << statement.Errors().front().text;
    ASSERT_EQ(SQLFetch(statement), SQL_SUCCESS);
    EXPECT_EQ(statement.Text(1), "who's {there}?");
    EXPECT_EQ(statement.Text(2), "6");
    EXPECT_EQ(statement.Text(4), "X");
    OdbcConnection other(folder);
    EXPECT_EQ(other.Value(
                  "SELECT STR({fn TRUNCATE(1.29, 1)}, 3, 1) + {fn DAYNAME('20260101')} + STR(LEN({fn CURDATE()}), 3)"),
              "1.2Thursday 10");
}

TEST_F(OdbcTest, AStatementThatTakesTooLongEnds)
{
    const OdbcConnection db(folder);
    const std::string endless = "DECLARE @i int SET @i = 0 WHILE 1 = 1 SET @i = @i + 1";
    OdbcStatement slow(db);
    SQLSetStmtAttr(slow, SQL_ATTR_QUERY_TIMEOUT, reinterpret_cast<SQLPOINTER>(1), 0);
    EXPECT_EQ(slow.Run(endless), SQL_ERROR);
    EXPECT_EQ(slow.Errors().front().state, "HYT00");

    OdbcStatement cancelled(db);
    std::atomic<bool> hasEnded = false;
    std::thread other([&] {
        for (;; SQLCancel(cancelled)) { // on a busy computer the first may come before the statement runs
            std::this_thread::sleep_for(std::chrono::milliseconds(400));
            if (hasEnded)
                return;
        }
    });
    EXPECT_EQ(cancelled.Run(endless), SQL_ERROR);
    hasEnded = true;
    other.join();
    EXPECT_EQ(cancelled.Errors().front().state, "HY008");
}

TEST_F(OdbcTest, InTheAsynchronousModeTheCallerAsksAgain)
{
    const OdbcConnection db(folder);
    OdbcStatement statement(db);
    ASSERT_EQ(SQLSetStmtAttr(statement, SQL_ATTR_ASYNC_ENABLE, reinterpret_cast<SQLPOINTER>(SQL_ASYNC_ENABLE_ON), 0),
              SQL_SUCCESS);
    const std::string text = "DECLARE @i int SET @i = 0 WHILE @i < 200000 SET @i = @i + 1 SELECT @i";
    int asked = 0;
    SQLRETURN result;
    while ((result = statement.Run(text)) == SQL_STILL_EXECUTING)
        ++asked;
    EXPECT_GT(asked, 0);
    ASSERT_EQ(result, SQL_SUCCESS);
    while ((result = SQLFetch(statement)) == SQL_STILL_EXECUTING) {
    }
    EXPECT_EQ(statement.Text(1), "200000");
}

TEST_F(OdbcTest, TheFirstRowsCanBeReadWhileTheServerFindsTheOthers)
{
    OdbcConnection db(folder);
    db.Run("CREATE TABLE Number (N int) CREATE TABLE Done (N int) DECLARE @i int SET @i = 0 BEGIN TRANSACTION "
           "WHILE @i < 300 BEGIN INSERT Number VALUES (@i) SET @i = @i + 1 END COMMIT TRANSACTION");
    const auto run = [&](OdbcStatement &statement, const std::string &text) {
        SQLSetStmtAttr(statement, 1290, reinterpret_cast<SQLPOINTER>(1), 0);
        return statement.Run(text);
    };
    const auto countRows = [](OdbcStatement &statement) {
        int rows = 0;
        while (SQLFetch(statement) == SQL_SUCCESS)
            ++rows;
        return rows;
    };
    const std::string all = "SET NOCOUNT ON SELECT 1000 * A.N + B.N, REPLICATE('x', A.N) FROM Number A, Number B ";
    OdbcStatement first(db);
    ASSERT_EQ(run(first, all + "INSERT Done VALUES (1) SELECT COUNT(*) FROM Done"), SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(first), SQL_SUCCESS);
    EXPECT_EQ(first.Text(1), "0");
    OdbcStatement other(db);
    EXPECT_EQ(other.Run("SELECT 1"), SQL_ERROR); // the connection is busy
    EXPECT_EQ(countRows(first), 300 * 300 - 1);
    ASSERT_EQ(SQLMoreResults(first), SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(first), SQL_SUCCESS);
    EXPECT_EQ(first.Text(1), "1");
    EXPECT_EQ(SQLMoreResults(first), SQL_NO_DATA);

    // What stands behind the rows is done when nobody reads them.
    ASSERT_EQ(run(first, all + "INSERT Done VALUES (2)"), SQL_SUCCESS);
    ASSERT_EQ(SQLFetch(first), SQL_SUCCESS);
    SQLFreeStmt(first, SQL_CLOSE);
    EXPECT_EQ(db.Value("SELECT COUNT(*) FROM Done"), "2");

    {
        OdbcStatement dropped(db);
        ASSERT_EQ(run(dropped, all + "WHILE 1 = 1 SET NOCOUNT ON"), SQL_SUCCESS);
        ASSERT_EQ(SQLFetch(dropped), SQL_SUCCESS);
    } // its end is the loop's
    EXPECT_EQ(db.Value("SELECT COUNT(*) FROM Done"), "2");

    // It may come when the procedure drops its tables: none stays.
    db.Run("CREATE PROCEDURE Found AS SELECT A.N INTO #a FROM Number A, Number B SELECT N INTO #b FROM #a "
           "SELECT TOP 1 N FROM #a");
    for (int i = 0; i < 20; ++i) {
        OdbcStatement dropped(db);
        ASSERT_EQ(run(dropped, "EXEC Found"), SQL_SUCCESS) << i;
        ASSERT_EQ(SQLFetch(dropped), SQL_SUCCESS);
    }

    // An error among the rows comes at its place, one before them at once.
    ASSERT_EQ(run(other, "SELECT A.N, 1 / (50000 - 300 * A.N - B.N) FROM Number A, Number B"), SQL_SUCCESS);
    EXPECT_EQ(countRows(other), 50000);
    EXPECT_EQ(other.Errors().size(), 1u);
    SQLFreeStmt(other, SQL_CLOSE);
    EXPECT_EQ(run(other, "SELECT * FROM Nowhere"), SQL_ERROR);
}

TEST_F(OdbcTest, AFullDiskIsToldWhereTheRowsEnd)
{
    const OdbcConnection db(folder);
    OdbcStatement statement(db);
    const char *const before = std::getenv("TMPDIR");
    const std::string usual = before ? before : "/tmp";
    setenv("TMPDIR", "/dev/null", 1);
    const std::string text = "REPLICATE(REPLICATE(CONVERT(varchar(max), 'x'), 1000), ";
    EXPECT_EQ(statement.Run("SELECT " + text + "63000) UNION ALL SELECT " + text + "5000)"), SQL_SUCCESS);
    EXPECT_EQ(SQLFetch(statement), SQL_SUCCESS);
    EXPECT_EQ(SQLFetch(statement), SQL_ERROR); // the second one would have gone to a file
    EXPECT_EQ(statement.Errors().size(), 1u);
    setenv("TMPDIR", usual.c_str(), 1);
}

TEST_F(OdbcTest, WithoutAutocommitNothingStaysUntilItIsEnded)
{
    OdbcConnection db(folder), other(folder);
    db.Run("CREATE TABLE Note (Line varchar(20))");
    SQLSetConnectAttr(db, SQL_ATTR_AUTOCOMMIT, reinterpret_cast<SQLPOINTER>(SQL_AUTOCOMMIT_OFF), 0);
    db.Run("INSERT Note VALUES ('one')");
    EXPECT_EQ(other.Value("SELECT COUNT(*) FROM Note"), "0");
    SQLEndTran(SQL_HANDLE_DBC, db, SQL_ROLLBACK);
    db.Run("INSERT Note VALUES ('two')");
    SQLEndTran(SQL_HANDLE_DBC, db, SQL_COMMIT);
    EXPECT_EQ(other.Value("SELECT Line FROM Note"), "two");

    // A procedure that writes begins the caller's transaction, and leaves it open.
    other.Run("CREATE PROCEDURE Write AS INSERT Note VALUES ('three')");
    db.Run("EXEC Write");
    EXPECT_EQ(db.errors.size(), 0u);
    SQLEndTran(SQL_HANDLE_DBC, db, SQL_COMMIT);
    EXPECT_EQ(other.Value("SELECT COUNT(*) FROM Note"), "2");
}

TEST_F(OdbcTest, TheCatalogueTellsTablesColumnsAndKeys)
{
    OdbcConnection db(folder);
    db.Run("CREATE TABLE Customer (Customer_ID char(8) NOT NULL CONSTRAINT PK_Customer PRIMARY KEY, "
           "Credit money NULL DEFAULT 0)");
    db.Run("CREATE TABLE Division (ID int IDENTITY(1,1) NOT NULL PRIMARY KEY, "
           "Customer_ID char(8) NOT NULL CONSTRAINT FK_Division REFERENCES Customer ON DELETE CASCADE)");
    const auto read = [&](const auto &ask, std::initializer_list<SQLUSMALLINT> columns) {
        OdbcStatement statement(db);
        EXPECT_EQ(ask(statement), SQL_SUCCESS);
        std::string told;
        while (SQLFetch(statement) == SQL_SUCCESS) {
            for (SQLUSMALLINT column : columns)
                told += statement.Text(column) + " ";
            told.back() = '\n';
        }
        return told;
    };
    EXPECT_EQ(read(
                  [](SQLHSTMT s) {
                      return SQLTables(s, nullptr, 0, nullptr, 0, Narrow("C%"), SQL_NTS, Narrow("'TABLE','VIEW'"),
                                       SQL_NTS);
                  },
                  {1, 2, 3, 4}),
              "payroll dbo Customer TABLE\n");
    EXPECT_EQ(
        read([](SQLHSTMT s) { return SQLColumns(s, nullptr, 0, nullptr, 0, Narrow("division"), SQL_NTS, nullptr, 0); },
             {4, 5, 6, 7, 11}),
        "ID 4 int identity 10 0\nCustomer_ID 1 char 8 0\n");
    EXPECT_EQ(read([](SQLHSTMT s) { return SQLPrimaryKeys(s, nullptr, 0, nullptr, 0, Narrow("Customer"), SQL_NTS); },
                   {4, 5, 6}),
              "Customer_ID 1 PK_Customer\n");
    EXPECT_EQ(read(
                  [](SQLHSTMT s) {
                      return SQLForeignKeys(s, nullptr, 0, nullptr, 0, Narrow("Customer"), SQL_NTS, nullptr, 0, nullptr,
                                            0, nullptr, 0);
                  },
                  {3, 4, 7, 8, 11, 12, 13}),
              "Customer Customer_ID Division Customer_ID 0 FK_Division PK_Customer\n");
    EXPECT_EQ(read([](SQLHSTMT s) { return SQLGetTypeInfo(s, SQL_INTEGER); }, {1, 2}), "int 4\n");
}

TEST_F(OdbcTest, AnOpenTransactionBlocksWritersButNoReaders)
{
    OdbcConnection db(folder), other(folder);
    db.Run("CREATE TABLE Lock (ID int NOT NULL PRIMARY KEY, Holder varchar(8) NULL) INSERT Lock VALUES (1, NULL)");
    db.Run("BEGIN TRANSACTION UPDATE Lock SET Holder = 'JDOE'");
    EXPECT_EQ(other.Value("SELECT COUNT(*) FROM Lock WHERE Holder = 'JDOE'"), "0");
    // Both belong to this thread: waiting would never end.
    EXPECT_EQ(other.Value("UPDATE Lock SET Holder = 'MARY'"), "error 1222");
    db.Run("COMMIT TRANSACTION");
    other.Run("UPDATE Lock SET Holder = 'MARY'");
}

TEST_F(OdbcTest, AJobRunsInASessionOfItsOwn)
{
    OdbcConnection db(folder);
    db.Run("CREATE TABLE Step (Name varchar(20) NOT NULL PRIMARY KEY)");
    db.Run("EXEC msdb..sp_add_job 'Index' "
           "EXEC msdb..sp_add_jobstep @job_name = 'Index', @step_name = 'fill', @database_name = 'payroll', "
           "@command = 'INSERT Step VALUES (''job'') INSERT Step VALUES (''job'')'");
    db.Run("BEGIN TRANSACTION INSERT Step VALUES ('caller') "
           "EXEC msdb..sp_start_job 'Index', @output_flag = 0 COMMIT TRANSACTION");
    std::string history;
    for (int i = 0; i < 3000 && (history = db.Value("SELECT sql_message_id FROM msdb..sysjobhistory")) == "(no row)";
         ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(history, "2627");
    EXPECT_EQ(db.Value("SELECT COUNT(*) FROM Step WHERE Name = 'caller'"), "1");
}

TEST_F(OdbcTest, ATrustedLoginIsTheUserOfTheOperatingSystem)
{
    OdbcConnection db(folder);
    EXPECT_EQ(OdbcConnection(folder, "Trusted_Connection=Yes").errors.front().native, 18456);
    const char *name = getpwuid(geteuid())->pw_name;
    db.Run(std::string("EXEC sp_grantlogin '") + name + "'");
    OdbcConnection trusted(folder, "Trusted_Connection=Yes;APP=Korvel Workstation:1");
    ASSERT_TRUE(SQL_SUCCEEDED(trusted.result));
    EXPECT_EQ(trusted.Value("SELECT SYSTEM_USER"), name);
    SQLINTEGER isTrusted = 0;
    SQLGetConnectAttr(trusted, 1203, &isTrusted, 0, nullptr);
    EXPECT_EQ(isTrusted, 1);
}
