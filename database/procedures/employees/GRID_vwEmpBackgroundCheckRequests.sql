IF OBJECT_ID('dbo.GRID_vwEmpBackgroundCheckRequests', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_vwEmpBackgroundCheckRequests
GO
-- Background checks of an employee, with the address of the report when there is one, for who may see results.
CREATE PROCEDURE dbo.GRID_vwEmpBackgroundCheckRequests @sort nvarchar(100) = '3 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT
  CASE Status
    WHEN 'COM' THEN 'COMPLETE'
    WHEN 'SUB' THEN 'PENDING'
    WHEN 'ERR' THEN 'ERROR'
    WHEN 'SET' THEN 'CLOSED'
    ELSE 'NOT SENT'
  END AS Status,
  Batch_ID AS Batch, CreateDateTime AS Requested, CreateUser AS [By], OrderReference AS [Order],
  ModifyDateTime AS Changed,
  CASE
    WHEN ResultText LIKE 'http%'
      AND NOT EXISTS (SELECT * FROM dbo.CFG_UserProfile
        WHERE User_ID = dbo.CurrentUserKey() AND IsBackgroundCheckResultsAllowed = 0)
      THEN CONVERT(nvarchar(1000), ResultText)
    ELSE ''
  END AS Report
INTO #rows
FROM dbo.BC_Batch
WHERE EMPLOYEE_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
