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
       CAST(0x01 AS binary(3)) AS d, CAST(N'é' AS varbinary(4)) AS e, CAST('é' AS varbinary(4)) AS f,
       CASE WHEN 0x00 = 0x00 THEN 1 ELSE 0 END AS g
GO
-- lengths in bytes
SELECT DATALENGTH(1.5) AS a, DATALENGTH($5) AS b, DATALENGTH(GETDATE()) AS c, DATALENGTH(CAST(5 AS smallint)) AS d, DATALENGTH('é') AS e, DATALENGTH(N'é') AS f
GO
-- other collations
SELECT CASE WHEN 'a' = 'A' COLLATE Latin1_General_BIN THEN 1 ELSE 0 END AS a, CASE WHEN 'a' = 'A' COLLATE SQL_Latin1_General_CP1_CS_AS THEN 1 ELSE 0 END AS b,
       CASE WHEN 'é' = 'E' COLLATE Latin1_General_CI_AI THEN 1 ELSE 0 END AS c
DECLARE @jose nvarchar(20)
SET @jose = N'José'
SELECT CASE WHEN @jose = 'jose' COLLATE Latin1_General_CI_AI THEN 1 ELSE 0 END AS a, COUNT(*) AS b, MIN(T.name) AS c
FROM (SELECT @jose AS name UNION ALL SELECT 'Joel') T
WHERE T.name = 'JOSE' COLLATE Latin1_General_CI_AI AND T.name COLLATE Latin1_General_CI_AI IN ('jose', 'x')
GO
-- texts are searched by the collation that a statement or a column names
SELECT CASE WHEN N'Peña' LIKE N'%pena%' COLLATE Latin1_General_CI_AI THEN 1 ELSE 0 END AS a, CASE WHEN N'Peña' LIKE N'%pena%' THEN 1 ELSE 0 END AS b,
       CASE WHEN N'aÉb' COLLATE Latin1_General_BIN LIKE N'a[A-Z]b' THEN 1 ELSE 0 END AS c, CASE WHEN N'aéb' COLLATE Latin1_General_BIN LIKE N'a[A-Z]b' THEN 1 ELSE 0 END AS d,
       PATINDEX(N'%[A-Z]%', N'ann Lee' COLLATE Latin1_General_BIN) AS e, CHARINDEX(N'A', N'bañA' COLLATE Latin1_General_CS_AS) AS f, CHARINDEX(N'n', N'bañA' COLLATE Latin1_General_CI_AI) AS g,
       REPLACE(N'aAñÑ😀' COLLATE Latin1_General_BIN, N'ñ', N'x') AS h, REPLACE(N'aAñÑ', N'ñ', N'x') AS i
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
GO
-- FORMAT writes dates
DECLARE @d date = '11/22/2020'
SELECT FORMAT(@d, 'd', 'en-US') AS a, FORMAT(@d, 'D', 'en-us') AS b, FORMAT(CAST('20160731' AS datetime), 'dddd, MMMM dd, yyyy hh:mm:ss tt','en-US') AS c
SELECT FORMAT(@d, 'dd/MM/yyyy', 'en-US') a, FORMAT(123456789, '###-##-####') b
SELECT FORMAT(CAST('07:35' AS time), N'hh.mm') a, FORMAT(CAST('07:35' AS time), N'hh:mm') b, FORMAT(CAST('07:35' AS time), N'hh\.mm') c, FORMAT(CAST('07:35' AS time), N'hh\:mm') d
SELECT FORMAT(CAST('2018-01-01 01:00' AS datetime2), N'hh:mm tt') a, FORMAT(CAST('2018-01-01 01:00' AS datetime2), N'hh:mm t') b, FORMAT(CAST('2018-01-01 14:00' AS datetime2), N'HH:mm') c
GO
DECLARE @d datetime2 = '2030-05-25 23:59:30.1234567', @o datetimeoffset = '2030-05-25 23:59:30.1234567 +07:00'
SELECT FORMAT(@d, v), FORMAT(@o, v) FROM (VALUES ('d'),('D'),('f'),('F'),('g'),('G'),('M'),('o'),('R'),('s'),('t'),('T'),('u'),('y'),('j'),('K'),('ss.FF')) x(v)
GO
-- and numbers, by patterns
SELECT FORMAT(12.34, '0') a, FORMAT(12.34, '000') b, FORMAT(12.54, '00') c, FORMAT(12.34, '####') d, FORMAT(12.34, '0.0') e, FORMAT(12.34, '.00') f, FORMAT(12.34, '.') g
SELECT FORMAT(1234567.891, '#,##0.00') a, FORMAT(1234567, '#,##0,') b, FORMAT(1234567890, '#,##0,,') c, FORMAT(0.086, '#0.##%') d, FORMAT(-5, '0.00;(0.00);zero') e, FORMAT(0, '0.00;(0.00);zero') f, FORMAT(-0.001, '0.00;(0.00)') g, FORMAT(0, '#,###') h
SELECT FORMAT(86000, '0.###E+0') a, FORMAT(86000, '0.###E+000') b, FORMAT(86000, '0.###E-000') c, FORMAT(5551234567, '(###) ###-####') d, FORMAT(987654, '\#0\#') e, FORMAT(68, '# ''degrees''') f, FORMAT(7, 'ID-00000') g
GO
-- or by a letter
SELECT FORMAT(1234.5, 'N2') a, FORMAT(1, 'N') b, FORMAT(-1234.565, 'C') c, FORMAT(CAST(1234.5 AS money), 'C0') d, FORMAT(.375, 'P') e, FORMAT(0.0375, 'P1') f, FORMAT(123, 'd5') g, FORMAT(1.23, 'd') h, FORMAT(-255, 'X') i, FORMAT(255, 'x4') j, FORMAT(12345.6789, 'E') k, FORMAT(12345.6789, 'e2') l
SELECT FORMAT(CAST(0.1 AS float) + 0.2, 'G') a, FORMAT(1e20, 'G') b, FORMAT(1e-5, 'G') c, FORMAT(1.50, 'G') d, FORMAT(CAST(2.5 AS money), 'G') e, FORMAT(1234.5678, 'G3') f, FORMAT(0.5, 'F0') g, FORMAT(CAST(1.005 AS float), 'N2') h, FORMAT(1, 'Q') i, FORMAT(1, NULL + '') j, FORMAT(9.995, 'N2') k, FORMAT(0.00, 'N1') l, FORMAT(-0.4, 'N0') m
GO
SELECT FORMAT('12', 'N')
GO
SELECT FORMAT(1, 'N', 'de-de')
GO
SELECT FORMAT(CAST(NULL AS int), 'N') a, FORMAT(GETDATE(), 'yyyy') - YEAR(GETDATE()) b
GO
-- STRING_SPLIT gives a row for each part
SELECT value FROM STRING_SPLIT('Lorem ipsum  dolor', ' ')
SELECT t.id, s.value FROM (SELECT 1 AS id, N'a,b,c' AS tags UNION SELECT 2, NULL UNION SELECT 3, '') t CROSS APPLY STRING_SPLIT(t.tags, ',') AS s WHERE s.value <> 'b'
SELECT id FROM (SELECT 1 id UNION SELECT 2 UNION SELECT 3) t WHERE id IN (SELECT value FROM STRING_SPLIT('1,3', ','))
SELECT t.id, s.value FROM (SELECT 1 AS id UNION SELECT 2) t OUTER APPLY STRING_SPLIT(NULLIF('x|y', CASE id WHEN 2 THEN 'x|y' END), '|') AS s
GO
SELECT * FROM STRING_SPLIT('a', 'bc')
GO
SELECT * FROM STRING_SPLIT('a')
GO
-- a backslash joins lines of a text
SELECT 'abc\
def' AS joined, LEN('a\\

b') AS kept
GO
