IF OBJECT_ID('dbo.GRID_PAYABLE_DETAILS_IMPORT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYABLE_DETAILS_IMPORT
GO
-- Deductions or vendor timecards behind a payables document.
CREATE PROCEDURE dbo.GRID_PAYABLE_DETAILS_IMPORT @sort nvarchar(100) = '1', @document int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, P.Description AS Item,
  T.WeekEnding AS [Week Ending], CONVERT(datetime, NULL) AS [Check Date],
  CONVERT(nvarchar(30), '') AS Reference, D.Amount
INTO #rows
FROM dbo.AP_DOCUMENT_DETAIL D
JOIN dbo.AIM_TimecardDetail L ON L.TimecardDetailKey = D.TimecardDetailKey
JOIN dbo.AIM_Timecard T ON T.TimecardKey = L.TimecardKey
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = T.EmployeeKey
LEFT JOIN dbo.CodePayBill P ON P.Code = L.PayBillCode
WHERE D.document_id = @document
UNION ALL
SELECT H.EMNAMELASTFIRST, ISNULL(P.Description50, X.DeductionKey), NULL, H.CheckDate, X.APREFERENCE, D.Amount
FROM dbo.AP_DOCUMENT_DETAIL D
JOIN dbo.PRHistDed X ON X.DeductionItemKey = D.pr_deduction_item_id
JOIN dbo.PRHist H ON H.PRHistoryKey = X.PRHistoryKey
LEFT JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = X.DeductionKey
WHERE D.document_id = @document
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
