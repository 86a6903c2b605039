CREATE TABLE PremiseTest (id int NOT NULL PRIMARY KEY, who varchar(10) NULL, kind char(2) NOT NULL, n int NULL)
CREATE INDEX i1 ON PremiseTest (who)
INSERT PremiseTest VALUES (1, 'ann', 'EM', 5), (2, 'bob', 'CU', NULL), (3, NULL, 'EM', 7), (4, 'Anna', 'CU', 1), (5, 'a b', 'EM', 2)
GO
-- conditions over variables alone
CREATE PROCEDURE PremiseFind @who varchar(10) = NULL, @kind char(2) = NULL, @all bit = 0, @like varchar(20) = NULL AS
SELECT id FROM PremiseTest WHERE (@who IS NULL OR who = @who) AND (@kind IS NULL OR kind = @kind) ORDER BY id
SELECT id FROM PremiseTest WHERE who = ISNULL(@who, who) AND kind = COALESCE(@kind, kind) ORDER BY id
SELECT id FROM PremiseTest WHERE @all = 1 OR (NOT @who IS NULL AND who = @who) OR (@who = 'x' AND n = 1) ORDER BY id
SELECT id FROM PremiseTest WHERE who LIKE @like OR (@like IS NULL AND who IS NULL) ORDER BY id
SELECT id FROM PremiseTest WHERE CASE @kind WHEN 'EM' THEN who WHEN 'CU' THEN kind END = @who ORDER BY id
SELECT id, CASE WHEN @all = 1 THEN 'all' ELSE who END AS x FROM PremiseTest GROUP BY id, CASE WHEN @all = 1 THEN 'all' ELSE who END HAVING @all = 0 OR id > 3 ORDER BY id
GO
EXEC PremiseFind
GO
EXEC PremiseFind 'ann', 'EM', 0, 'an%'
GO
EXEC PremiseFind 'CU', 'CU', 1, '%b'
GO
EXEC PremiseFind 'x', NULL, NULL, 'a [a-c]'
GO
EXEC PremiseFind 'ann', 'EM', 0, 'an%'
GO
-- update delete, apply, functions
CREATE FUNCTION PremiseRows(@who varchar(10)) RETURNS TABLE AS RETURN SELECT id FROM PremiseTest WHERE @who IS NULL OR who = @who
GO
DECLARE @w varchar(10), @k int
SELECT COUNT(*) AS n FROM dbo.PremiseRows(@w)
SET @w = 'bob'
SELECT * FROM dbo.PremiseRows(@w)
SELECT t.id, r.id AS r FROM PremiseTest t CROSS APPLY dbo.PremiseRows(t.who) r ORDER BY 1, 2
SELECT t.id, r.id AS r FROM PremiseTest t OUTER APPLY (SELECT TOP 1 x.id FROM PremiseTest x WHERE (@w IS NULL OR x.who = @w) AND x.id > t.id ORDER BY x.id) r ORDER BY 1, 2
UPDATE PremiseTest SET n = 100 WHERE @w IS NULL OR who = @w
UPDATE p SET n = p.n + 1 FROM PremiseTest p JOIN PremiseTest q ON q.id = p.id AND (@w = 'bob' OR q.id = 1)
DELETE PremiseTest WHERE @k IS NOT NULL AND id = @k
SELECT * FROM PremiseTest
SELECT id FROM PremiseTest WHERE id = 1 AND CONVERT(int, @w) = 1
GO
DROP PROCEDURE PremiseFind DROP FUNCTION PremiseRows DROP TABLE PremiseTest
GO
-- a recursion's limit counts for what an INSERT, UPDATE or DELETE reads
DECLARE @days TABLE (n int)
;WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 200) INSERT @days SELECT x FROM n OPTION (MAXRECURSION 0)
;WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 150) DELETE d FROM @days d JOIN n ON n.x = d.n OPTION (MAXRECURSION 0)
;WITH n AS (SELECT 1 AS x UNION ALL SELECT x + 1 FROM n WHERE x < 200) INSERT @days SELECT x FROM n
GO
-- a total over no rows is a row, also where its condition is decided before
CREATE TABLE Counted (id int NOT NULL PRIMARY KEY, who varchar(10) NULL)
DECLARE @hours int
SET @hours = 5
SELECT CASE WHEN @hours < 1 AND MAX(id) > 1 THEN 1 ELSE 0 END AS late FROM Counted
SELECT CASE WHEN @hours > 1 OR MAX(id) > 1 THEN 1 ELSE 0 END AS late FROM Counted
SELECT COUNT(*) AS n FROM Counted HAVING @hours < 1 AND MAX(id) > 1
DROP TABLE Counted
GO
-- statistics
CREATE TABLE Counted (id int NOT NULL PRIMARY KEY, who varchar(10) NULL)
UPDATE STATISTICS Counted
UPDATE STATISTICS dbo.Counted (who) WITH FULLSCAN, NORECOMPUTE
UPDATE STATISTICS Counted WITH SAMPLE 20 PERCENT
UPDATE Counted SET who = 'x'
EXEC sp_updatestats
UPDATE STATISTICS Nothing
GO
DROP TABLE Counted
