IF OBJECT_ID('dbo.GRID_MAGMEDIA_DEDUCTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_MAGMEDIA_DEDUCTION
GO
-- Payroll reporting elements of a deduction in a company; optional ones only on request.
CREATE PROCEDURE dbo.GRID_MAGMEDIA_DEDUCTION @sort nvarchar(100) = '6', @company nvarchar(15) = NULL, @deduction nvarchar(20) = NULL, @advanced int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.VALUE AS Value, E.ELEMENTTAG AS [Element Tag], E.Description, E.ENTRYTYPE AS Required, E.DATATYPE AS [Data Type], E.ORDERING AS [Order]
INTO #rows FROM dbo.PR_GREENSHADES_DEDUCTION D JOIN dbo.PR_GREENSHADES_ELEMENTS E ON E.ELEMENTTAG = D.ELEMENTTAG
WHERE D.PRTaxGroupKey = @company AND D.DeductionKey = @deduction AND (E.ENTRYTYPE = 'Yes' OR @advanced = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
