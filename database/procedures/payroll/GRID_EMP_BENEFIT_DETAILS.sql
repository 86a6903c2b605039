IF OBJECT_ID('dbo.GRID_EMP_BENEFIT_DETAILS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_BENEFIT_DETAILS
GO
-- How the balance of a vacation or sick plan came about.
CREATE PROCEDURE dbo.GRID_EMP_BENEFIT_DETAILS @sort nvarchar(100) = '1 DESC', @employee char(8) = NULL,
  @company nvarchar(15) = NULL, @type nvarchar(10) = NULL, @code nvarchar(25) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT EARNINGSDATE AS Date, SOURCE AS Source, EARNEDAMOUNT AS Earned, UNEARNEDAMOUNT AS Unearned, COMMENT AS Comment,
  ENTRYDATE AS Entered
INTO #rows
FROM dbo.PRVACSIC
WHERE EMPLOYEEKEY = @employee AND PRTAXGROUPKEY = @company AND PLANCODE = @code AND LEFT(PLANTYPE, 1) = LEFT(@type, 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
