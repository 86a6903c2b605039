IF OBJECT_ID('dbo.GRID_ZOZUDUDID_PAYSLIP_DETAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_ZOZUDUDID_PAYSLIP_DETAIL
GO
-- The lines that are imported with a payslip: all that wait for its assignment and week.
CREATE PROCEDURE dbo.GRID_ZOZUDUDID_PAYSLIP_DETAIL @sort nvarchar(100) = '1', @timecard nvarchar(20) = NULL AS
SET NOCOUNT ON
SELECT ISNULL(C.Description, P.PayBillCode) AS [Pay Code], P.Units AS Hours,
  P.PayslipLineKey AS [Line Key]
INTO #rows FROM dbo.ZozuDudidPayslip P LEFT JOIN dbo.CodePayBill C ON C.Code = P.PayBillCode
WHERE P.IsImported = 0 AND P.Status = 'A'
  AND EXISTS (SELECT * FROM dbo.ZozuDudidPayslip T
  WHERE T.TimecardKey = @timecard AND T.AssignmentKey = P.AssignmentKey AND T.WeekEnding = P.WeekEnding)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
