-- a column does not become too short for its texts
CREATE TABLE A44 (a varchar(20) NULL)
INSERT A44 VALUES ('Delaware')
ALTER TABLE A44 ALTER COLUMN a varchar(4)
GO
SELECT a FROM A44
ALTER TABLE A44 ALTER COLUMN a varchar(8)
SELECT a FROM A44
DROP TABLE A44
GO
-- GOTO stays out of TRY
BEGIN TRY l: END TRY BEGIN CATCH END CATCH GOTO l
GO
-- a label behind a SELECT
DECLARE @i int SET @i = 0
again:
SET @i = @i + 1
SELECT @i
more:
IF @i < 2 GOTO again
GO
-- a trigger that fails takes its statement along and ends the batch; one INSTEAD OF trigger for each kind of change
CREATE TABLE T46 (a int NOT NULL) CREATE TABLE Once46 (a int NOT NULL PRIMARY KEY) INSERT Once46 VALUES (5)
GO
CREATE TRIGGER R46 ON T46 FOR INSERT AS INSERT Once46 SELECT a FROM inserted
GO
SET XACT_ABORT OFF
GO
INSERT T46 VALUES (5)
SELECT 'goes on'
GO
SELECT COUNT(*) AS n FROM T46
GO
CREATE TRIGGER R46b ON T46 INSTEAD OF DELETE AS SELECT 1
GO
CREATE TRIGGER R46c ON T46 INSTEAD OF DELETE AS SELECT 2
GO
CREATE SCHEMA s46
GO
CREATE TABLE s46.t (a int)
GO
CREATE TRIGGER s46.x ON s46.t FOR INSERT AS SELECT 1
GO
CREATE TRIGGER x ON T46 FOR DELETE AS SELECT 1
GO
DROP TRIGGER s46.x
SELECT name FROM sysobjects WHERE name = 'x'
GO
DROP TABLE s46.t, T46, Once46
SET XACT_ABORT ON
GO
-- numbers and money as texts
SELECT CAST('1 2' AS float)
GO
SELECT ISNUMERIC('1 2') AS a, ISNUMERIC('€5') AS b, ISNUMERIC('£') AS c, CAST('¥5.5' AS money) AS d, CAST('-$5' AS money) AS e, CAST('($5)' AS money) AS f
GO
SELECT €5 AS a, £2.50 + $1 AS b
GO
-- functions change nothing; EXEC of a function; TOP of a query
CREATE FUNCTION F48() RETURNS int AS BEGIN DECLARE @t TABLE (a int) INSERT @t EXEC ('SELECT 1') RETURN 1 END
GO
CREATE FUNCTION F48() RETURNS int AS BEGIN CREATE INDEX i ON T (a) RETURN 1 END
GO
CREATE FUNCTION F48(@a int) RETURNS int AS BEGIN RETURN @a * 2 END
GO
DECLARE @r int EXEC @r = F48 4 SELECT @r AS r
EXEC @r = dbo.F48 @a = 5 SELECT @r AS r
GO
SELECT TOP (SELECT 1) name FROM sysobjects
SELECT TOP (SELECT COUNT(*) FROM (VALUES (1),(2)) v (x)) x FROM (VALUES (1),(2),(3)) v (x)
GO
SELECT TOP (NULL) name FROM sysobjects
GO
DECLARE @n int SELECT TOP (@n) name FROM sysobjects
GO
DROP FUNCTION F48
GO
-- temporary tables of caller and procedure
CREATE PROCEDURE P49 AS SELECT 2 AS a INTO #t SELECT * FROM #t
GO
SELECT 1 AS a INTO #t EXEC P49 SELECT * FROM #t
GO
CREATE PROCEDURE P49b AS CREATE TABLE ##g (a int) INSERT ##g VALUES (3)
GO
EXEC P49b SELECT * FROM ##g DROP TABLE ##g
GO
SELECT TOP 1 message_id, language_id, severity, text FROM sys.messages WHERE message_id = 8134
SELECT COUNT(*) AS n FROM sysmessages WHERE error = 8134
GO
CREATE TABLE #x49 (a int)
SELECT COUNT(*) AS n FROM tempdb..sysobjects WHERE name LIKE '#x49%'
SELECT COUNT(*) AS n FROM tempdb.sys.tables WHERE name LIKE '#x49%'
SELECT CASE WHEN OBJECT_ID('tempdb..#x49') IS NULL THEN 0 ELSE 1 END AS isthere
GO
DROP PROCEDURE P49, P49b
GO
-- settings and declarations
SELECT @@OPTIONS & 1024
GO
CREATE TABLE T50 (a int, b AS a/4 NOT NULL PERSISTED)
GO
CREATE PROCEDURE P50 @b int READONLY AS SELECT 1
GO
CREATE TABLE T50 (a int NOT NULL, b AS a/4 PERSISTED NOT NULL)
INSERT T50 VALUES (9)
SELECT * FROM T50
DROP TABLE T50
GO
-- table types, filtered indexes, indexes on computed columns, triggers on views
CREATE TYPE dbo.KeyList AS TABLE (id int NOT NULL PRIMARY KEY, note varchar(10) NULL)
GO
CREATE PROCEDURE P51 @list dbo.KeyList READONLY, @n int = 1 AS SELECT id, note FROM @list ORDER BY id
GO
DECLARE @l dbo.KeyList
INSERT @l VALUES (2, 'b'), (1, 'a')
EXEC P51 @l
EXEC P51 @list = @l, @n = 2
GO
CREATE TABLE T51 (a int NULL, b varchar(10) NULL, c AS UPPER(b))
CREATE UNIQUE INDEX i1 ON T51 (a) WHERE a IS NOT NULL
CREATE INDEX i2 ON T51 (c)
INSERT T51 (a, b) VALUES (NULL, 'x'), (NULL, 'y'), (1, 'z')
SELECT * FROM T51 WHERE c = 'Y'
GO
INSERT T51 (a, b) VALUES (1, 'z')
GO
SELECT STRING_ESCAPE('a"b\c/' + CHAR(10) + CHAR(9) + CHAR(1), 'json') AS s, TRY_PARSE('12' AS int) AS a, TRY_PARSE('x' AS int) AS b, TRY_PARSE('10/5/2026' AS datetime USING 'en-US') AS c, PARSE('1,234.50' AS money) AS d
GO
CREATE VIEW V51 AS SELECT a, b FROM T51 WHERE a > 0
GO
CREATE TRIGGER VT51 ON V51 INSTEAD OF INSERT AS INSERT T51 (a, b) SELECT a * 10, b + '!' FROM inserted
GO
INSERT V51 (a, b) VALUES (4, 'q')
SELECT a, b FROM T51 ORDER BY a, b
GO
DROP VIEW V51 DROP TABLE T51 DROP PROCEDURE P51 DROP TYPE dbo.KeyList
GO
CREATE TABLE #x50 (a int NOT NULL, b varchar(20))
IF EXISTS (SELECT * FROM tempdb..sysobjects WHERE id = OBJECT_ID('tempdb..#x50')) PRINT 'x' ELSE SELECT 'missing'
SELECT name, column_id, max_length, is_nullable FROM tempdb.sys.columns WHERE object_id = OBJECT_ID('tempdb..#x50')
SELECT c.name FROM tempdb..syscolumns c JOIN tempdb..sysobjects o ON o.id = c.id WHERE o.name LIKE '#x50%'
SELECT LEFT(name, 8) AS n, LEN(name) AS l FROM tempdb.sys.tables WHERE name LIKE '#x50%'
SELECT COUNT(*) AS n FROM INFORMATION_SCHEMA.PARAMETERS
GO
-- what SQL Server refuses, so that nobody writes it for the local server alone
CREATE TABLE T52 (i int, j int)
GO
SELECT i FROM T52 WITH c AS (SELECT 1 AS a) SELECT a FROM c
GO
MERGE T52 USING (SELECT 1 AS i) s ON s.i = T52.i WHEN NOT MATCHED THEN INSERT (i) VALUES (s.i)
GO
BEGIN TRY SELECT 1 / 0 END TRY BEGIN CATCH ROLLBACK TRANSACTION THROW END CATCH
GO
IF 1 = 1 SELECT 1 AS x INTO #x52 ELSE SELECT 2 AS x INTO #x52
GO
SELECT SUM(CASE WHEN EXISTS (SELECT 1) THEN 1 END) FROM T52
GO
SELECT (SELECT SUM(a.i * b.j) FROM T52 a) FROM T52 b
GO
SELECT a.n FROM T52 b CROSS APPLY (SELECT SUM(i * b.j) AS n FROM T52) a
GO
DECLARE @a int = 1, @b int = @a + 1
GO
EXEC ('SELECT ' + RTRIM('1'))
GO
RAISERROR ('a' + 'b', 16, 1)
GO
DECLARE @n int = 1 SELECT TOP @n i FROM T52
GO
UPDATE a SET b.i = 1 FROM T52 a JOIN T52 b ON a.i = b.j
GO
UPDATE T52 SET i = 1 FROM T52 a JOIN T52 b ON a.i = b.j
GO
RETURN 1
GO
SELECT COUNT(*) FROM T52 GROUP BY (SELECT 1)
GO
WITH c (x) AS (SELECT 1, 2) SELECT * FROM c
GO
CREATE TABLE T53 (a nvarchar(max) NOT NULL PRIMARY KEY)
GO
DROP TABLE T52
GO
-- a long text stays whole; an identity isn't taken over from a join
CREATE TABLE T54 (id int IDENTITY, a nvarchar(max) NULL)
INSERT T54 (a) VALUES (REPLICATE(CONVERT(nvarchar(max), 'x'), 5000) + 'y')
SELECT REPLACE(a, 'y', 'zz') AS b INTO #x54 FROM T54
SELECT LEN(b) AS l, RIGHT(b, 3) AS r FROM #x54
SELECT a.id INTO #y54 FROM T54 a JOIN T54 b ON b.id = a.id
INSERT #y54 VALUES (7)
SELECT id FROM #y54 ORDER BY id
DROP TABLE T54
