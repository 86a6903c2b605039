IF OBJECT_ID('dbo.GRID_vwCustomerCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerCallReport
GO
-- Sales calls on all contacts of a customer, the latest first. Attachment: RESUME, ATTCHMNT or nothing.
CREATE PROCEDURE dbo.GRID_vwCustomerCallReport @sort nvarchar(100) = '1 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT H.Actual_DateTime AS Date, H.Contact_Name AS Contact,
  CASE WHEN H.IsAttachResume = 1 THEN 'RESUME' WHEN H.AttachType > '' THEN 'ATTCHMNT' ELSE '' END AS Attachment,
       H.Actual_User AS [User], M.Description AS Method, K.Description AS Classification,
       REPLACE(CONVERT(nvarchar(1000), H.Comment), '''''', '''') AS Summary, H.AttachType AS [File Name],
       D.Division_Name AS Division, H.History_ID AS [Call ID]
INTO #rows
FROM dbo.History H
JOIN dbo.ContactMaster C ON C.Contact_ID = H.Contact_ID
JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
LEFT JOIN dbo.IO_HistoryMethod M ON M.Code = H.Event_Method
LEFT JOIN dbo.IO_ContactCallClass K ON K.Code = H.SalesClassification
WHERE H.SalesClassification IS NOT NULL AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
  AND D.Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
