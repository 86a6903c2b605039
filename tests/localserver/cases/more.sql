SET NOCOUNT ON
GO
CREATE TABLE Stock (Id int NOT NULL PRIMARY KEY, Item varchar(10) NULL, Place char(2) NULL, Count int NULL)
INSERT Stock VALUES (1, 'bolt', 'N', 10), (2, 'nut', 'N', 20), (3, 'nut', 'S', 5), (4, 'pin', NULL, NULL)
CREATE TABLE Log (n int IDENTITY, what varchar(60))
GO
-- totals of ROLLUP stand behind their groups; CUBE has all of them
SELECT Place, Item, SUM(Count) AS total, GROUPING(Item) AS g FROM Stock WHERE Place IS NOT NULL GROUP BY Place, Item WITH ROLLUP
SELECT Place, Item, SUM(Count) AS total FROM Stock WHERE Place IS NOT NULL GROUP BY Place, Item WITH CUBE ORDER BY Place, Item
GO
-- MERGE updates, inserts and deletes in one statement
MERGE Stock AS t USING (SELECT 1 AS Id, 15 AS Count UNION ALL SELECT 9, 90) AS s ON t.Id = s.Id
WHEN MATCHED THEN UPDATE SET Count = t.Count + s.Count
WHEN NOT MATCHED THEN INSERT (Id, Count) VALUES (s.Id, s.Count)
WHEN NOT MATCHED BY SOURCE AND t.Place IS NULL THEN DELETE
OUTPUT $action, inserted.Id AS new, deleted.Id AS old;
SELECT Id, Count FROM Stock ORDER BY Id
GO
-- MERGE moves keys into each other's places, and into that of a row that it deletes
CREATE TABLE Peg (Id int NOT NULL PRIMARY KEY, Who varchar(10) NOT NULL UNIQUE CHECK (Who > ''))
CREATE TABLE Coat (Peg int REFERENCES Peg (Id), Owner varchar(10) REFERENCES Peg (Who))
INSERT Peg VALUES (1, 'Ann'), (2, 'Bob'), (3, 'Cy')
INSERT Coat VALUES (1, 'Ann'), (2, 'Bob')
MERGE Peg t USING (VALUES (1, 'Bob'), (2, 'Ann'), (4, 'Cy')) s (Id, Who) ON s.Id = t.Id
WHEN NOT MATCHED THEN INSERT (Id, Who) VALUES (s.Id, s.Who)
WHEN MATCHED THEN UPDATE SET Who = s.Who
WHEN NOT MATCHED BY SOURCE THEN DELETE;
SELECT Id, Who FROM Peg ORDER BY Id
MERGE Peg t USING (VALUES (1, 'Ann'), (2, 'Ann')) s (Id, Who) ON s.Id = t.Id WHEN MATCHED THEN UPDATE SET Who = s.Who;
GO
MERGE Peg t USING (VALUES (1, 'Dee')) s (Id, Who) ON s.Id = t.Id WHEN MATCHED THEN UPDATE SET Who = s.Who;
GO
SELECT Id, Who FROM Peg ORDER BY Id
GO
-- a later variable of a SELECT sees what the earlier one got
DECLARE @a int, @b int, @list varchar(50)
SELECT @a = 1, @b = @a + 1
SELECT @list = ISNULL(@list + ', ', '') + Item FROM Stock WHERE Item IS NOT NULL ORDER BY Id DESC
SELECT @a AS a, @b AS b, @list AS list
GO
-- texts of several rows joined by FOR XML PATH
SELECT STUFF((SELECT '; ' + Item FROM Stock ORDER BY Id FOR XML PATH('')), 1, 2, '') AS items
GO
-- CROSS and OUTER APPLY see the row before them
SELECT s.Id, d.twice, n.next FROM Stock s CROSS APPLY (SELECT s.Count * 2 AS twice) d OUTER APPLY (SELECT TOP 1 Id AS next FROM Stock o WHERE o.Id > s.Id ORDER BY o.Id) n ORDER BY s.Id
GO
-- a subquery is sorted and grouped by the row around it, too
SELECT s.Id, (SELECT TOP 1 o.Id FROM Stock o WHERE o.Id <> s.Id ORDER BY ABS(o.Count - s.Count), o.Id) AS near,
  STUFF((SELECT ',' + CONVERT(varchar(9), MAX(o.Id)) FROM Stock o GROUP BY o.Place ORDER BY ABS(MAX(o.Id) - s.Id), MAX(o.Id) FOR XML PATH('')), 1, 1, '') AS places
FROM Stock s WHERE s.Id < 4 ORDER BY s.Id
SELECT s.Id, (SELECT MAX(n) FROM (SELECT COUNT(*) AS n FROM Stock o GROUP BY ABS(o.Id - s.Id)) g) AS most FROM Stock s WHERE s.Id < 4 ORDER BY s.Id
GO
-- what an APPLY only computes can be grouped, sorted and compared by, and is missing where its row is
SELECT k.kind, COUNT(*) AS n, MAX(k.one) AS one FROM Stock s CROSS APPLY (SELECT CASE WHEN s.Count > 2 THEN 'Much' ELSE 'few' END AS kind, 1 AS one) k
CROSS APPLY (SELECT k.kind + '!' AS loud) l WHERE l.loud <> 'FEW! ' OR k.kind = 'FEW' GROUP BY k.kind ORDER BY k.kind
SELECT n.id, a.size, a.fixed FROM (SELECT 1 AS id UNION ALL SELECT -5) n
LEFT JOIN (Stock s CROSS APPLY (SELECT ISNULL(s.Count, 7) AS size, UPPER('x') AS fixed) a) ON s.Id = n.id ORDER BY n.id
SELECT a.size FROM (SELECT 1 AS id) n JOIN (Stock s CROSS APPLY (VALUES (s.Count + 1)) a (size)) ON s.Id = n.id
GO
CREATE FUNCTION dbo.KindOf (@count int, @place char(2)) RETURNS TABLE AS RETURN (
SELECT CASE WHEN @count > 2 AND @place IN (SELECT Place FROM Stock) THEN 'much' ELSE 'few' END AS kind)
GO
-- so can several such rows, some of them only where a condition is met, and those of a function
SELECT s.Id, v.name, v.amount, w.big, k.kind, x.n FROM Stock s
CROSS APPLY (SELECT 'all' AS name, s.Count AS amount UNION ALL SELECT 'half of it', s.Count / 2.0 WHERE s.Count > 9) v
OUTER APPLY (SELECT s.Count + 1 AS big WHERE s.Count > 20) w CROSS APPLY dbo.KindOf(s.Count, s.Place) k
CROSS APPLY (VALUES (NULL), (s.Id * 2)) x (n) WHERE x.n > 2 ORDER BY s.Id, v.name
SELECT s.Id, q.share FROM Stock s CROSS APPLY (SELECT 10 / (s.Id - 1) AS share WHERE s.Id <> 1) q WHERE q.share > 1 ORDER BY s.Id
GO
-- HAVING without groups is about all rows together
SELECT 'many' AS all_rows, 4 AS n FROM Stock HAVING COUNT(*) > 3
SELECT CASE WHEN EXISTS (SELECT 1 FROM Stock HAVING SUM(Count) > 9999) THEN 'yes' ELSE 'no' END AS too_many
SELECT 'none' AS empty FROM Stock WHERE Id < 0 HAVING COUNT(*) = 0
GO
-- an APPLY may ask for many columns of the row before it, some of them NULL
SELECT s.Id, m.total FROM Stock s JOIN Stock a ON a.Id = 1 JOIN Stock b ON b.Id = 2 JOIN Stock c ON c.Id = 3 LEFT JOIN Stock d ON d.Id = 99
CROSS APPLY (SELECT s.Id + s.Count + a.Id + a.Count + b.Id + b.Count + c.Id + c.Count + ISNULL(d.Id, 0) + ISNULL(d.Count, 0) + ISNULL(d.Place, 0) + ISNULL(d.Item, 0) + LEN(s.Item) + LEN(s.Place)
  + LEN(a.Item) + LEN(a.Place) + LEN(b.Item) + LEN(b.Place) AS total) m WHERE s.Id < 3
GO
-- rows are numbered and thinned out through a common table expression
INSERT Stock VALUES (10, 'nut', 'S', 6)
;WITH c AS (SELECT Id, ROW_NUMBER() OVER (PARTITION BY Item, Place ORDER BY Id) AS n FROM Stock) DELETE FROM c WHERE n > 1
SELECT COUNT(*) AS left_over FROM Stock
GO
-- OUTPUT of INSERT and UPDATE, into a table too
DECLARE @changed TABLE (Id int, was int, now int)
INSERT Stock (Id, Count) OUTPUT inserted.Id, inserted.Count VALUES (20, 1), (21, 2)
UPDATE Stock SET Count = Count + 1 OUTPUT inserted.Id, deleted.Count, inserted.Count INTO @changed WHERE Id >= 20
SELECT * FROM @changed ORDER BY Id
GO
-- keys that change places within one statement
CREATE TABLE Seat (Seat int NOT NULL PRIMARY KEY, Who char(1) NOT NULL UNIQUE)
INSERT Seat VALUES (1, 'a'), (2, 'b'), (3, 'c')
UPDATE Seat SET Seat = CASE Seat WHEN 1 THEN 2 WHEN 2 THEN 1 ELSE Seat END, Who = CASE Who WHEN 'a' THEN 'c' WHEN 'c' THEN 'a' ELSE Who END
SELECT * FROM Seat ORDER BY Seat
GO
-- and keys that do not
UPDATE Seat SET Seat = 2 WHERE Seat < 3
GO
-- a long chain of texts and deeply nested calls
DECLARE @s varchar(10)
SET @s = 'x'
SELECT LEN(@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s+@s) AS chain,
  REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(Item,'a','b'),'b','c'),'c','d'),'d','e'),'e','f'),'f','g'),'g','h'),'h','i'),'i','j'),'j','k'),'k','l'),'l','m'),'m','n'),'n','o'),'o','p'),'p','q'),'q','r'),'r','s'),'s','t'),'t','u'),'u','v'),'v','w'),'w','y'),'y','z') AS nested
FROM Stock WHERE Id = 1
GO
SET XACT_ABORT OFF
GO
CREATE PROCEDURE TwoRows AS
INSERT Seat VALUES (1, 'x')
INSERT Log VALUES ('after error ' + RTRIM(@@ERROR))
RETURN 3
GO
CREATE PROCEDURE MissingTable AS
SELECT * FROM NotThere
INSERT Log VALUES ('not here')
GO
-- without XACT_ABORT a refused row ends its statement alone
DECLARE @r int
EXEC @r = TwoRows
INSERT Log VALUES ('returned ' + RTRIM(@r))
GO
-- a missing table ends its procedure, not the caller
EXEC MissingTable
INSERT Log VALUES ('caller goes on')
GO
-- a failed conversion ends the batch
DECLARE @i int
SET @i = 'x'
INSERT Log VALUES ('never')
GO
-- what was noted
SELECT what FROM Log ORDER BY n
GO
SET XACT_ABORT ON
GO
-- identity values of a temporary table go on after a rollback and a commit
CREATE TABLE #t (n int IDENTITY, v int)
BEGIN TRANSACTION INSERT #t (v) VALUES (1) ROLLBACK
BEGIN TRANSACTION INSERT #t (v) VALUES (2) COMMIT
INSERT #t (v) VALUES (3)
SELECT v, n - MIN(n) OVER () AS step FROM #t ORDER BY n
DROP TABLE #t
GO
-- a column that a cascading key follows
CREATE TABLE Head (Id int PRIMARY KEY)
CREATE TABLE Line (Id int PRIMARY KEY, Head int REFERENCES Head (Id) ON DELETE CASCADE ON UPDATE CASCADE)
INSERT Head VALUES (1), (2)
INSERT Line VALUES (10, 1), (11, 2)
UPDATE Head SET Id = Id + 1
SELECT * FROM Line ORDER BY Id
DELETE Head WHERE Id = 2
SELECT * FROM Line ORDER BY Id
GO
-- ANSI_NULLS OFF: variables without a value compare like any other value
SET ANSI_NULLS OFF
GO
DECLARE @none varchar(10), @a varchar(10), @i int
SET @a = 'A'
IF @none <> 'b' SELECT 'differs' AS answer
IF NOT (@i = 1) SELECT 'not one' AS answer
IF @none NOT IN ('a') SELECT 'not in the list' AS answer
IF @none IN ('a', NULL) SELECT 'in the list' AS answer
IF @none = @i SELECT 'both without' AS answer
IF @a = 'a ' AND NOT @a <> 'a' SELECT 'equal' AS answer
GO
SET ANSI_NULLS ON
GO
-- triggers of the tables that change by their foreign keys, the farthest first
CREATE TABLE Noted (n int IDENTITY, what varchar(80))
CREATE TABLE Firm (Id int PRIMARY KEY)
CREATE TABLE Job (Id int PRIMARY KEY, Firm int CONSTRAINT FK_Job REFERENCES Firm (Id) ON DELETE CASCADE ON UPDATE CASCADE, T varchar(5))
CREATE TABLE Shift (Id int PRIMARY KEY, Job int CONSTRAINT FK_Shift REFERENCES Job (Id) ON DELETE CASCADE, Pay money)
CREATE TABLE Car (Id int PRIMARY KEY, Firm int NULL CONSTRAINT FK_Car REFERENCES Firm (Id) ON DELETE SET NULL)
INSERT Firm VALUES (1), (2), (3)
INSERT Job VALUES (10, 1, 'x'), (11, 1, 'y'), (20, 2, 'z')
INSERT Shift VALUES (100, 10, 1.5), (101, 11, 2), (200, 20, 3)
INSERT Car VALUES (7, 1)
GO
CREATE TRIGGER FirmGone ON Firm AFTER DELETE AS INSERT Noted SELECT 'firms: ' + CAST(COUNT(*) AS varchar) FROM deleted
GO
CREATE TRIGGER JobChanged ON Job AFTER DELETE, UPDATE AS
INSERT Noted SELECT 'job ' + d.T + ' of ' + CAST(d.Firm AS varchar) + ISNULL(' now of ' + CAST(i.Firm AS varchar), '') + CASE WHEN UPDATE(Firm) THEN ', firm set' ELSE '' END
FROM deleted d LEFT JOIN inserted i ON i.Id = d.Id ORDER BY d.Id
GO
CREATE TRIGGER ShiftGone ON Shift AFTER DELETE AS INSERT Noted SELECT 'shifts: ' + CAST(SUM(Pay) AS varchar) FROM deleted
GO
SET CONCAT_NULL_YIELDS_NULL ON
GO
DELETE Firm WHERE Id = 1
UPDATE Firm SET Id = 5 WHERE Id = 2
DELETE Firm WHERE Id = 3
GO
SELECT what FROM Noted ORDER BY n
SELECT * FROM Car
GO
-- the key that is broken behind one that cascades
CREATE TABLE Bill (Id int PRIMARY KEY, Shift int CONSTRAINT FK_Bill REFERENCES Shift (Id))
INSERT Bill VALUES (1, 200)
GO
BEGIN TRY DELETE Firm WHERE Id = 5 END TRY
BEGIN CATCH SELECT ERROR_NUMBER() AS number, ERROR_MESSAGE() AS message END CATCH
GO
DROP TABLE Bill, Shift, Car, Job, Firm, Noted
GO
-- what a function may not do is refused when it is made
CREATE TABLE Kept (a int CHECK (a > 0 OR 'd' = 'e'), b int, c AS b * 2, d int)
GO
CREATE FUNCTION Makes () RETURNS int AS BEGIN CREATE TABLE x (a int) RETURN 1 END
GO
CREATE FUNCTION Selects () RETURNS int AS BEGIN SELECT 1 RETURN 1 END
GO
CREATE FUNCTION Stops () RETURNS int AS BEGIN IF 1 = 1 RETURN 1 END
GO
CREATE FUNCTION Changes () RETURNS int AS BEGIN INSERT Kept (a) VALUES (1) RETURN 1 END
GO
-- columns come in their order; those that others are computed from keep their names
SELECT COLUMN_NAME, ORDINAL_POSITION FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_NAME = 'Kept'
EXEC sp_rename 'Kept.d', 'e', 'COLUMN'
SELECT name FROM syscolumns WHERE id = OBJECT_ID('Kept')
GO
EXEC sp_rename 'Kept.b', 'x', 'COLUMN'
GO
DROP TABLE Kept
GO
-- a view that is bound to its tables holds them
CREATE TABLE Held (a int, b varchar(10))
GO
CREATE VIEW Holds WITH SCHEMABINDING AS SELECT a, b FROM dbo.Held
GO
DROP TABLE Held
GO
DROP VIEW Holds
DROP TABLE Held
GO
SELECT OBJECT_ID('Held')
GO
-- an INSTEAD OF trigger may do the change itself
CREATE TABLE Kept (a int, b int)
INSERT Kept VALUES (1, 0), (2, 0), (3, 1)
GO
CREATE TRIGGER KeptGoes ON Kept INSTEAD OF DELETE AS DELETE Kept WHERE b = 0 AND a IN (SELECT a FROM deleted)
GO
DELETE Kept WHERE a > 1
SELECT a FROM Kept
GO
DROP TABLE Kept
GO
DROP TABLE Line, Head, Seat, Stock, Log
DROP PROCEDURE TwoRows, MissingTable
GO
GO
-- MERGE inserts a row of defaults
CREATE TABLE Shelf (Id int IDENTITY, Stored int DEFAULT 5, Note int)
MERGE Shelf USING (SELECT 1 AS Id) s ON Shelf.Note = s.Id WHEN NOT MATCHED THEN INSERT DEFAULT VALUES;
SELECT * FROM Shelf
DROP TABLE Shelf
GO
-- a list of more rows than one compound SELECT may have
DECLARE @rows varchar(4000)
SET @rows = 'SELECT COUNT(*) AS n, SUM(x) AS total FROM (VALUES (0)' + REPLICATE(', (1)', 600) + ') v(x)'
EXEC (@rows)
GO
-- a common table expression serves all parts of a union
WITH a AS (SELECT 1 AS x) SELECT x FROM a UNION ALL SELECT x + 1 FROM a ORDER BY x DESC
GO
-- identity columns are columns
CREATE TABLE Counted (Id int IDENTITY(5, 2), Twice AS Id * 2)
SELECT I.name, I.is_identity, I.is_nullable, C.is_computed FROM sys.identity_columns I
JOIN sys.computed_columns C ON C.object_id = I.object_id LEFT JOIN sys.extended_properties E ON E.major_id = I.object_id
WHERE I.object_id = OBJECT_ID('Counted')
DROP TABLE Counted
GO
-- totals over chosen groups
SET NOCOUNT ON
CREATE TABLE Sales (Country varchar(50), Region varchar(50), Sales int)
INSERT Sales VALUES ('Canada', 'Alberta', 100), ('Canada', 'British Columbia', 200), ('Canada', 'British Columbia', 300), ('United States', 'Montana', 100)
SELECT Country, Region, SUM(Sales) AS TotalSales FROM Sales GROUP BY ROLLUP (Country, Region)
SELECT Country, Region, SUM(Sales) AS TotalSales FROM Sales GROUP BY CUBE (Country, Region)
SELECT Country, Region, SUM(Sales) AS TotalSales FROM Sales GROUP BY GROUPING SETS (ROLLUP (Country, Region), CUBE (Country, Region))
SELECT Country, SUM(Sales) AS TotalSales FROM Sales GROUP BY GROUPING SETS (Country, ())
SELECT Country, Region, GROUPING_ID(Country, Region) AS id, SUM(Sales) AS total FROM Sales GROUP BY GROUPING SETS ((Country, Region), (Country), Region)
GO
-- totals are sorted by any expression
SELECT UPPER(Country) AS c, SUM(Sales) AS total FROM Sales GROUP BY UPPER(Country) WITH ROLLUP ORDER BY GROUPING(UPPER(Country)), UPPER(Country) DESC
SELECT Country, Region, SUM(Sales) AS s FROM Sales GROUP BY Country, ROLLUP (Region) ORDER BY Country, SUM(Sales) DESC
SELECT TOP 2 Country, SUM(Sales) AS s FROM Sales GROUP BY ROLLUP (Country) ORDER BY s DESC, Country
SELECT Country, COUNT(*) AS n FROM Sales GROUP BY ROLLUP ((Country, Region)) HAVING COUNT(*) > 1
GO
SELECT GROUPING(Sales) FROM Sales GROUP BY Country
GO
SELECT Country FROM Sales GROUP BY ROLLUP (Country) WITH CUBE
GO
-- PIVOT makes columns of values
SELECT Country, Alberta, [British Columbia] AS bc, Montana FROM Sales PIVOT (SUM(Sales) FOR Region IN (Alberta, [British Columbia], Montana)) AS p ORDER BY Country
SELECT * FROM (SELECT Region, Sales FROM Sales) s PIVOT (COUNT(Sales) FOR Region IN (Alberta, [British Columbia], Ohio)) p
SELECT p.* FROM (SELECT Country, YEAR('20260105') AS y, Sales FROM Sales) AS s PIVOT (MAX(Sales) FOR y IN ([2025], [2026])) AS p JOIN Sales x ON x.Country = p.Country AND x.Region = 'Alberta'
GO
-- and UNPIVOT values of columns, but for NULL
CREATE TABLE pvt (VendorID int, Emp1 int, Emp2 int, Emp3 int)
INSERT INTO pvt VALUES (1, 4, 3, 5), (2, 4, NULL, 5)
SELECT VendorID, Employee, Orders FROM (SELECT VendorID, Emp1, Emp2, Emp3 FROM pvt) p UNPIVOT (Orders FOR Employee IN (Emp1, Emp2, Emp3)) AS unpvt
SELECT * FROM pvt UNPIVOT (Orders FOR Employee IN (Emp1, Emp2)) AS u WHERE Orders = 4
SELECT * FROM pvt UNPIVOT (Orders FOR Employee IN (Emp1, Emp2, Emp3)) AS u PIVOT (SUM(Orders) FOR VendorID IN ([1], [2])) AS p ORDER BY Employee
GO
ALTER TABLE pvt ADD Emp4 bigint
GO
SELECT * FROM pvt UNPIVOT (Orders FOR Employee IN (Emp1, Emp4)) AS u
GO
SELECT * FROM Sales PIVOT (SUM(Sales) FOR Nothing IN (a)) p
GO
SELECT * FROM Sales PIVOT (SUM(Sales) FOR Region IN (a, a)) p
GO
SELECT * FROM Sales PIVOT (SUM(Sales) FOR Region IN (a))
GO
DROP TABLE Sales, pvt
GO
-- the first rows, changed or deleted through a common or a derived table
SET NOCOUNT ON
CREATE TABLE Queue (Id int PRIMARY KEY, Place int, Pay money)
INSERT Queue VALUES (1, 1, 10), (2, 1, 20), (3, 2, 30), (4, 2, 40), (5, 3, 50), (6, 3, 60);
WITH c AS (SELECT TOP (2) * FROM Queue ORDER BY Id DESC) DELETE FROM c;
WITH c AS (SELECT TOP 50 PERCENT * FROM Queue ORDER BY Id) UPDATE c SET Pay = Pay + 1;
WITH c AS (SELECT TOP (1) WITH TIES * FROM Queue ORDER BY Place DESC) DELETE c;
UPDATE d SET Pay = d.Pay + Place FROM (SELECT TOP 1 * FROM Queue ORDER BY Id) d
SELECT Id, Pay FROM Queue
GO
-- a text in ORDER BY names a column
SELECT Id AS 'The id' FROM Queue ORDER BY 'The id' DESC
SELECT Id AS 'The id' FROM Queue UNION SELECT 0 ORDER BY 'The id'
GO
SELECT Id FROM Queue ORDER BY 'nothing'
GO
DROP TABLE Queue
GO
-- texts of several rows, without the marks of XML
SET NOCOUNT ON
CREATE TABLE Crew (Id int, Name nvarchar(40))
INSERT Crew VALUES (1, 'Ann & Bob'), (2, '<Cy>'), (3, NULL), (4, 'Di')
SELECT STUFF((SELECT ', ' + Name FROM Crew ORDER BY Id FOR XML PATH(''), TYPE).value('.', 'nvarchar(max)'), 1, 2, '') AS names
SELECT c.Id, (SELECT CAST(Id AS varchar(9)) + ';' FROM Crew WHERE Id < c.Id ORDER BY Id DESC FOR XML PATH(''), TYPE).value('(./text())[1]', 'varchar(3)') AS before FROM Crew c
DROP TABLE Crew
GO
SELECT (SELECT 1 AS a FOR XML PATH(''), TYPE).value('/a[1]', 'int')
GO
-- numbers to count with
SELECT COUNT(*) AS n, MIN(number) AS least, MAX(number) AS most FROM master..spt_values WHERE type = 'P'
SELECT DATEADD(day, number, '20260101') AS d FROM master.dbo.spt_values WHERE type = 'P' AND number < 3
SELECT COUNT(*) - (SELECT COUNT(*) FROM sys.columns) AS n FROM sys.all_columns
GO
-- a window over totals would see one of them only
SELECT type, COUNT(*) * 1.0 / SUM(COUNT(*)) OVER () AS share FROM master..spt_values GROUP BY ROLLUP (type)
GO
SELECT type, n * 1.0 / SUM(n) OVER () AS share FROM (SELECT type, COUNT(*) AS n FROM master..spt_values GROUP BY ROLLUP (type)) t
GO
-- indexes among the columns of a table
SET NOCOUNT ON
CREATE TABLE #Week (Id int NOT NULL, Day date, INDEX IX_Day NONCLUSTERED (Day DESC), INDEX IX_Id UNIQUE CLUSTERED (Id))
INSERT #Week VALUES (1, '20260101'), (2, '20260102')
SELECT COUNT(*) AS days FROM #Week WHERE Day > '20260101'
CREATE TABLE Week (Id int PRIMARY KEY, Day date, INDEX IX_Week_Day (Day) WHERE Day IS NOT NULL)
SELECT name FROM sys.indexes WHERE object_id = OBJECT_ID('Week') AND name LIKE 'IX%'
DROP TABLE Week
INSERT #Week VALUES (1, '20260103')
GO
IF OBJECT_ID('tempdb..#Other') IS NULL CREATE TABLE #Other (Id int, INDEX ix (Id)) ELSE SELECT 'there' AS other
SELECT COUNT(*) AS rows FROM #Other
DROP TABLE #Other, #Week
GO
CREATE PROCEDURE Weekly @n int AS
CREATE TABLE #Week (Id int, INDEX ix (Id))
INSERT #Week SELECT number FROM master..spt_values WHERE number < @n
SELECT COUNT(*) AS n, (SELECT COUNT(*) FROM #Week WHERE Id = 2) AS two FROM #Week
GO
EXEC Weekly 2
EXEC Weekly 5
DROP PROCEDURE Weekly
GO
GO
SELECT CEILING($-123.45) AS up, $-.5 * 2 AS minus, CASE WHEN 7 IN ((SELECT 4), (SELECT 5), 7) THEN 1 END AS listed,
  CASE WHEN 4 NOT IN ((SELECT 4), 5) THEN 1 END AS other
