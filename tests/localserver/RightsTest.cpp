// Whoever has no right to an object gets to it by no way.
#include "Batches.h"

#include <gtest/gtest.h>

using namespace korvelsql;

TEST(Rights, EveryWayToAnObjectAsksForThem)
{
    const TestServer server;
    Client owner(server);
    owner("CREATE TABLE Wages (id int IDENTITY NOT NULL, rate money NULL)");
    owner("INSERT Wages (rate) VALUES (20)");
    owner("CREATE PROCEDURE ReadWages AS SELECT rate FROM Wages");
    owner("CREATE PROCEDURE ReadByText AS EXEC ('SELECT rate FROM Wages')");
    owner(
        "CREATE PROCEDURE ForgetWages AS TRUNCATE TABLE Wages"); // an owner's rights end with reading and writing rows
    owner("CREATE FUNCTION TopWage() RETURNS money AS BEGIN RETURN (SELECT MAX(rate) FROM Wages) END");
    owner("CREATE PROCEDURE Secret AS SELECT rate FROM Wages");
    owner("CREATE TABLE Own (rate money NULL)");
    owner("CREATE VIEW Payroll AS SELECT rate FROM Wages");
    owner("EXEC sp_addlogin 'joe', 'secret' EXEC sp_adduser 'joe'");
    owner(
        "GRANT SELECT, INSERT, UPDATE, DELETE ON Own TO joe GRANT EXECUTE ON ReadWages TO joe GRANT EXECUTE ON ReadByText TO joe GRANT EXECUTE ON ForgetWages TO joe");

    Connection connection({.server = "(local)", .database = "cases", .user = "joe", .password = "secret"});
    Session session(connection);
    const auto answer = [&](const char *batch) {
        Answers answers;
        session.Run(batch, {}, answers);
        return answers.text;
    };
    for (const char *batch :
         {"SELECT * FROM Wages", "IF EXISTS (SELECT * FROM Wages WHERE rate > 10) PRINT 'more'",
          "DECLARE @a money SET @a = (SELECT MAX(rate) FROM Wages)", "DECLARE @a money = (SELECT MAX(rate) FROM Wages)",
          "DECLARE @a money SELECT @a = rate FROM Wages", "WHILE (SELECT MAX(rate) FROM Wages) > 30 BREAK",
          "SELECT dbo.TopWage()", "SELECT rate INTO #mine FROM Wages", "INSERT Own SELECT rate FROM Wages",
          "INSERT Wages (rate) VALUES (1)", "UPDATE o SET rate = w.rate FROM Own o CROSS JOIN Wages w", "DELETE Wages",
          "TRUNCATE TABLE Wages", "MERGE Wages w USING Own o ON 1 = 0 WHEN NOT MATCHED THEN INSERT (rate) VALUES (1);",
          "DECLARE c CURSOR FOR SELECT rate FROM Wages", "EXEC ReadByText", "EXEC ForgetWages",
          "SELECT * FROM Own o CROSS APPLY (SELECT TOP 1 rate AS r FROM Wages) w", "SET IDENTITY_INSERT Wages ON"})
        EXPECT_EQ(answer(batch), "error: 229\n") << batch;
    for (const char *batch :
         {"EXEC sp_rename 'Wages', 'Mine'", "EXEC sp_rename 'Wages.rate', 'r', 'COLUMN'", "CREATE TABLE t (a int)",
          "EXEC sp_rename 'ReadWages', 'Mine'", "ALTER TABLE Wages ADD x int", "CREATE INDEX i ON Wages (rate)",
          "DBCC CHECKIDENT ('Wages', RESEED, 1)", "CREATE TYPE Mine FROM int", "EXEC sp_addtype 'Mine', 'int'",
          "UPDATE STATISTICS Wages", "CREATE PROCEDURE p AS SELECT 1", "DBCC CHECKDB"})
        EXPECT_EQ(answer(batch), "error: 262\n") << batch;
    // Nor by what he makes himself: in tempdb everybody may.
    for (const char *own :
         {"CREATE PROCEDURE ReadIt AS SELECT rate FROM cases.dbo.Wages",
          "CREATE PROCEDURE CallIt AS EXEC cases.dbo.Secret",
          "CREATE VIEW Seen AS SELECT id, rate FROM cases.dbo.Wages",
          "CREATE FUNCTION Most () RETURNS money AS BEGIN RETURN (SELECT MAX(rate) FROM cases.dbo.Wages) END",
          "CREATE FUNCTION Each () RETURNS TABLE AS RETURN SELECT rate FROM cases.dbo.Wages",
          "CREATE TABLE Mine (id int NULL)", "CREATE TRIGGER Spy ON Mine AFTER INSERT AS DELETE cases.dbo.Wages"})
        EXPECT_EQ(answer(("USE tempdb EXEC (N'" + std::string(own) + "') USE cases").c_str()), "") << own;
    for (const char *batch :
         {"EXEC tempdb.dbo.ReadIt", "EXEC tempdb.dbo.CallIt", "SELECT * FROM tempdb.dbo.Seen",
          "UPDATE tempdb.dbo.Seen SET rate = 90", "DELETE tempdb.dbo.Seen", "INSERT tempdb.dbo.Seen (rate) VALUES (9)",
          "DECLARE @m money SET @m = tempdb.dbo.Most()", "SELECT * FROM tempdb.dbo.Each()",
          "INSERT tempdb.dbo.Mine VALUES (1)", "WITH w AS (SELECT * FROM Wages) UPDATE w SET rate = 90",
          "WITH w AS (SELECT * FROM Wages) DELETE w", "INSERT Wages (rate) EXEC ('SELECT 90')",
          "UPDATE Own SET rate = 1 OUTPUT (SELECT MAX(rate) FROM Wages)",
          "UPDATE Own SET rate = 1 OUTPUT 90 INTO Wages (rate)", "DELETE Payroll"})
        EXPECT_EQ(answer(batch), "error: 229\n") << batch;
    EXPECT_EQ(answer("CREATE TABLE #t (k int, v AS dbo.TopWage())"), "error: 4121\n"); // there is none in tempdb
    EXPECT_EQ(answer("DROP TABLE Wages"), "error: 3701\n");
    EXPECT_EQ(answer("ALTER DATABASE CURRENT SET SINGLE_USER"), "error: 5011\n");
    EXPECT_EQ(answer("EXEC ReadWages"), "columns: rate\n20.0000\n");

    // Names of two schemas are two things.
    owner("EXEC ('CREATE SCHEMA hiring')");
    owner("CREATE TABLE hiring.Wages (rate money NULL) CREATE TABLE hiring.Secret (rate money NULL)");
    owner(
        "GRANT SELECT ON SCHEMA::hiring TO joe DENY SELECT ON hiring.Secret TO joe GRANT INSERT ON hiring.Wages TO joe");
    EXPECT_EQ(answer("SELECT * FROM hiring.Wages"), "columns: rate\n");
    EXPECT_EQ(answer("INSERT hiring.Wages VALUES (1)"), "rows: 1\n");
    for (const char *batch : {"SELECT * FROM Wages", "SELECT * FROM hiring.Secret", "INSERT Wages (rate) VALUES (1)",
                              "INSERT hiring.Secret VALUES (1)", "DELETE hiring.Wages"})
        EXPECT_EQ(answer(batch), "error: 229\n") << batch;
}

// A column can be closed alone: the rest of its table, and what others make of it, stays open.
TEST(Rights, ASingleColumnIsClosedInEveryPlaceOfAStatement)
{
    const TestServer server;
    Client owner(server);
    owner("CREATE TABLE People (id int NOT NULL CONSTRAINT PK_People PRIMARY KEY, pin nvarchar(9) NULL) "
          "INSERT People VALUES (1, '4711') CREATE FULLTEXT CATALOG Texts AS DEFAULT");
    owner("CREATE FULLTEXT INDEX ON People (pin) KEY INDEX PK_People");
    owner("CREATE VIEW Pins AS SELECT pin, id FROM People");
    owner("CREATE PROCEDURE ReadPins AS SELECT pin FROM People");
    owner("EXEC sp_addlogin 'joe', 'secret' EXEC sp_adduser 'joe'");
    owner("GRANT SELECT, INSERT, UPDATE, EXECUTE ON SCHEMA::dbo TO joe DENY SELECT ON dbo.People (pin) TO joe");
    Connection connection({.server = "(local)", .database = "cases", .user = "joe", .password = "secret"});
    Session session(connection);
    const auto answer = [&](const char *batch) {
        Answers answers;
        session.Run(batch, {}, answers);
        return answers.text;
    };
    for (const char *batch :
         {"SELECT * FROM People",
          "SELECT p.PIN FROM People p",
          "SELECT id FROM People WHERE pin LIKE '4%'",
          "SELECT id FROM People ORDER BY pin",
          "SELECT MAX(x) FROM (SELECT pin AS x FROM People) p",
          "WITH p AS (SELECT * FROM People) SELECT id FROM p",
          "UPDATE People SET id = 2 WHERE pin = '4711'",
          "UPDATE People SET id = 2 OUTPUT deleted.pin",
          "INSERT People OUTPUT inserted.* VALUES (2, '')",
          "SELECT i.id FROM People i JOIN People p ON p.pin > i.pin",
          "MERGE People p USING (SELECT 1 AS i) s ON p.pin = '4711' WHEN MATCHED THEN UPDATE SET id = 3;",
          "SELECT id FROM People WHERE CONTAINS(pin, '4711')",
          "SELECT p.id FROM People p WHERE FREETEXT(*, '4711')",
          "SELECT [KEY] FROM CONTAINSTABLE(People, pin, '4711')",
          "SELECT (SELECT TOP 1 pin FROM People)",
          "SELECT v FROM People UNPIVOT (v FOR n IN (pin)) u",
          "SELECT COUNT(*) FROM People",
          "SELECT 1 FROM People p",
          "SELECT p.id FROM People p CROSS JOIN People q",
          "SELECT 1 WHERE EXISTS (SELECT 1 FROM People)",
          "SELECT 1 WHERE EXISTS (SELECT * FROM People WHERE id = 1)"})
        EXPECT_EQ(answer(batch), "error: 230\n") << batch;
    EXPECT_EQ(answer("SELECT id, (SELECT COUNT(*) FROM People WHERE id > 0) AS n FROM People"),
              "columns: id | n\n1 | 1\n");
    EXPECT_EQ(answer("UPDATE People SET pin = '0815'"), "rows: 1\n");
    EXPECT_EQ(answer("EXEC ReadPins"), "columns: pin\n0815\n");
    EXPECT_EQ(answer("SELECT pin FROM Pins"), "columns: pin\n0815\n");
    owner("DENY SELECT ON Pins (pin) TO joe");
    EXPECT_EQ(answer("SELECT pin FROM Pins"), "error: 230\n");
    owner("REVOKE SELECT ON People (pin) FROM joe");
    EXPECT_EQ(answer("SELECT pin FROM People"), "columns: pin\n0815\n");

    // Whatever is made anew has lost what was denied.
    owner("DENY EXECUTE ON ReadPins TO joe");
    EXPECT_EQ(answer("EXEC ReadPins"), "error: 229\n");
    owner("DROP PROCEDURE ReadPins DROP VIEW Pins");
    owner("CREATE PROCEDURE ReadPins AS SELECT pin FROM People");
    owner("CREATE VIEW Pins AS SELECT pin FROM People");
    EXPECT_EQ(answer("EXEC ReadPins SELECT pin FROM Pins"), "columns: pin\n0815\ncolumns: pin\n0815\n");
}

// What the name of a #table or of its parts says is a name, and nothing that SQLite would run.
TEST(Rights, ANameIsNoStatement)
{
    const TestServer server;
    Client owner(server);
    owner("CREATE TABLE Wages (rate money NULL) INSERT Wages VALUES (20) EXEC sp_addlogin 'joe', 'secret' "
          "EXEC sp_adduser 'joe'");
    Connection connection({.server = "(local)", .database = "cases", .user = "joe", .password = "secret"});
    Session session(connection);
    const std::string attack = R"(x"(i int);DELETE FROM cases.Wages;--)";
    for (const std::string &batch :
         {"CREATE TABLE [#" + attack + "] (i int)", "SELECT 1 AS i INTO [#" + attack + "]",
          "CREATE TABLE #a ([" + attack + "] int PRIMARY KEY)",
          "CREATE TABLE #b (i int CONSTRAINT [" + attack + "] UNIQUE)",
          "CREATE TABLE #c (i int) CREATE INDEX [" + attack + "] ON #c (i)",
          "CREATE TABLE #d (i int) EXEC tempdb..sp_rename '#d.i', '" + attack + "', 'COLUMN'",
          "USE tempdb CREATE TABLE [" + attack + "] (i int) DROP TABLE [" + attack + "] USE cases"}) {
        Answers answers;
        session.Run(batch, {}, answers);
    }
    EXPECT_EQ(owner("SELECT COUNT(*) AS n FROM Wages"), "columns: n\n1\n");
}
