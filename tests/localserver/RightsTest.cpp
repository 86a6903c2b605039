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
    owner("CREATE TABLE Own (rate money NULL)");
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
    EXPECT_EQ(answer("DROP TABLE Wages"), "error: 3701\n");
    EXPECT_EQ(answer("EXEC ReadWages"), "columns: rate\n20.0000\n");
}
