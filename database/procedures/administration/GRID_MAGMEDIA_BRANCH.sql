IF OBJECT_ID('dbo.GRID_MAGMEDIA_BRANCH', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_MAGMEDIA_BRANCH
GO
-- Payroll reporting elements of a branch; optional ones only on request or when they have a value. A branch that
-- lacks some gets them.
CREATE PROCEDURE dbo.GRID_MAGMEDIA_BRANCH @sort nvarchar(100) = '5', @branch nvarchar(8) = NULL, @advanced int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.PR_GREENSHADES_BRANCH (BranchKey, ELEMENTTAG)
SELECT @branch, E.ELEMENTTAG
FROM dbo.PR_GREENSHADES_ELEMENTS E
WHERE E.Context = 'BRANCH'
  AND EXISTS (SELECT * FROM dbo.CFG_BranchProfile WHERE Branch_ID = @branch)
  AND NOT EXISTS (SELECT * FROM dbo.PR_GREENSHADES_BRANCH B WHERE B.BranchKey = @branch AND B.ELEMENTTAG = E.ELEMENTTAG)
SELECT B.VALUE AS Value, E.ELEMENTTAG AS [Element Tag], E.ENTRYTYPE AS Required, E.DATATYPE AS [Data Type],
  E.ORDERING AS [Order], 0 AS Mark
INTO #rows FROM dbo.PR_GREENSHADES_BRANCH B JOIN dbo.PR_GREENSHADES_ELEMENTS E ON E.ELEMENTTAG = B.ELEMENTTAG
WHERE B.BranchKey = @branch AND (E.ENTRYTYPE = 'Yes' OR @advanced = 1 OR B.VALUE > '')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
