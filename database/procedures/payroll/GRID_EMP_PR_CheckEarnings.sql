IF OBJECT_ID('dbo.GRID_EMP_PR_CheckEarnings', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_PR_CheckEarnings
GO
-- Earnings of a check.
CREATE PROCEDURE dbo.GRID_EMP_PR_CheckEarnings @sort nvarchar(100) = '1', @check int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT E.CMNAME AS Customer, P.Description, E.Units, E.Rate, E.Amount, E.WEEKENDING AS [Week Ending]
INTO #rows FROM dbo.PRHistEarn E LEFT JOIN dbo.CodePayBill P ON P.Code = E.EARNINGSKEY WHERE E.PRHistoryKey = @check
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
