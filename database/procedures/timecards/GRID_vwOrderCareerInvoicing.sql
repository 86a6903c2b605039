IF OBJECT_ID('dbo.GRID_vwOrderCareerInvoicing', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderCareerInvoicing
GO
-- Placements that are approved for invoicing, and neither invoiced yet nor in a batch that will do it.
CREATE PROCEDURE dbo.GRID_vwOrderCareerInvoicing @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.Customer_Name AS Customer, D.Division_Name AS Division,
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, O.Position_Title AS [Job Description],
  C.StartDate AS Start, C.ActualFee AS [Actual Fee],
  ISNULL(NULLIF(C.InvoiceAmount, 0), C.ActualFee) AS [Invoice Amount], C.InvoiceDate AS [Invoice Date],
  O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.OrderCareer C
JOIN dbo.OrderMaster O ON O.Order_ID = C.Order_ID
JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
WHERE C.InvoiceIsApproved = 1
  AND C.InvoicePrintDate IS NULL
  AND NOT EXISTS (SELECT * FROM dbo.AIM_Timecard T
    JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey
    WHERE T.OrderKey = C.Order_ID AND ISNULL(T.AssignmentKey, '') = '' AND B.BillingStatus <> '700')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
