-- examples of rounding in numbers, texts and money
SELECT CAST(10.6496 AS int) AS a, CAST(10.6496 AS numeric) AS b, CAST(10.3496847 AS money) AS c, ROUND(123.9995, 3) AS d,
       CAST(0.0000009 AS decimal(30,10)) * CAST(1 AS decimal(30,10)) AS e, STR(1234.5, 6, 2) AS f, CAST(2.5E0 AS int) AS g
GO
-- a text next to a decimal has just the decimal's digits
SET ARITHABORT ON
SELECT '1.55' + 1.5 AS a
DECLARE @d decimal(9,2)
SET @d = '100' * 1.5
GO
-- binaries: zeros at the end do not count, numbers fill from the right
SELECT CASE WHEN 0x = 0x0000 THEN 1 ELSE 0 END AS a, CASE WHEN 0x01 < 0x0101 THEN 1 ELSE 0 END AS b, CAST(258 AS binary(6)) AS c,
       CAST(0x01 AS binary(3)) AS d, CAST(N'é' AS varbinary(4)) AS e, CAST('é' AS varbinary(4)) AS f
GO
-- lengths in bytes
SELECT DATALENGTH(1.5) AS a, DATALENGTH($5) AS b, DATALENGTH(GETDATE()) AS c, DATALENGTH(CAST(5 AS smallint)) AS d, DATALENGTH('é') AS e, DATALENGTH(N'é') AS f
GO
-- other collations
SELECT CASE WHEN 'a' = 'A' COLLATE Latin1_General_BIN THEN 1 ELSE 0 END AS a, CASE WHEN 'a' = 'A' COLLATE SQL_Latin1_General_CP1_CS_AS THEN 1 ELSE 0 END AS b,
       CASE WHEN 'é' = 'E' COLLATE Latin1_General_CI_AI THEN 1 ELSE 0 END AS c
GO
-- quotation marks change their meaning within the batch
SET QUOTED_IDENTIFIER OFF SELECT "it's" AS a
SET QUOTED_IDENTIFIER ON SELECT 'x' AS "a b"
GO
-- passwords are compared with their digests
DECLARE @p varbinary(256)
SET @p = PWDENCRYPT('secret')
SELECT PWDCOMPARE('secret', @p) AS a, PWDCOMPARE('Secret', @p) AS b
GO
-- dates without, with other and with newer types
SELECT CONVERT(varchar(30), CAST('12/9/2026 09:07:05.1234567' AS datetime2), 109) AS a, CAST(CAST('23:59:59.997' AS datetime) AS time(0)) AS b,
       CAST('2026-07-05 10:00' AS datetime) - CAST('2026-07-04' AS datetime) AS c, DATEDIFF(year, '2/29/1980', '6/1/2026') AS d, EOMONTH('2/1/2024') AS e
GO
-- overflow of POWER and of a float literal: 232, 168
DECLARE @i int
SET ARITHABORT ON
SET @i = POWER(10, 10)
GO
SELECT 1E400 AS a
GO
-- a varbinary made with ANSI_PADDING OFF loses the zeros at its end
CREATE TABLE Padding (A varbinary(4) NULL, B binary(3) NOT NULL)
INSERT Padding VALUES (0x0100, 0x01)
SELECT A, B FROM Padding WHERE A = 0x01 AND A = B
DROP TABLE Padding
GO
-- the settings of the session
SET XACT_ABORT ON
SELECT @@OPTIONS & 16384 AS xact_abort, @@OPTIONS & 32 AS ansi_nulls, SESSIONPROPERTY('CONCAT_NULL_YIELDS_NULL') AS concat_null
GO
-- constants next to columns of other types, also below zero and beyond the type
CREATE TABLE Mixed (ID int NOT NULL PRIMARY KEY, M money NOT NULL, D decimal(9,2) NOT NULL, W decimal(25,3) NOT NULL, B bigint NOT NULL, T varchar(12) NOT NULL)
CREATE INDEX IX_Mixed_T ON Mixed (T)
INSERT Mixed VALUES (1, -2.5, -2.5, -2.5, -3, 'C' + CHAR(1) + CHAR(9) + 'x'), (2, 0.01, 0.01, 0.01, 0, 'c1'), (3, 700, 700, 700, 700, 'd')
SELECT (SELECT COUNT(*) FROM Mixed WHERE M > -1.555) AS a, (SELECT COUNT(*) FROM Mixed WHERE D > -2.555) AS b, (SELECT COUNT(*) FROM Mixed WHERE W < -2.4999) AS c,
       (SELECT COUNT(*) FROM Mixed WHERE B < -2.5) AS d, (SELECT COUNT(*) FROM Mixed WHERE M < 12345678901234567890.5) AS e, (SELECT COUNT(*) FROM Mixed WHERE M IN (-2.50, '700')) AS f,
       (SELECT COUNT(*) FROM Mixed WHERE M BETWEEN -2.50 AND D) AS g, (SELECT COUNT(*) FROM Mixed WHERE T LIKE 'c%') AS h
DROP TABLE Mixed
GO
-- a function that only computes: its parameters and its answer have their own types
CREATE FUNCTION dbo.Share61 (@of int, @by int = 2) RETURNS varchar(3) AS BEGIN RETURN @of / @by END
GO
SELECT dbo.Share61('9', DEFAULT) AS half, dbo.Share61(12345, 1) AS long, dbo.Share61(NULL, 1) AS none, dbo.Share61(7.9, 1) + 'x' AS whole
SELECT dbo.Share61(n, 2) AS half, COUNT(*) AS times FROM (SELECT 4 AS n UNION ALL SELECT 5 UNION ALL SELECT 6) t GROUP BY dbo.Share61(n, 2) ORDER BY dbo.Share61(n, 2) DESC
