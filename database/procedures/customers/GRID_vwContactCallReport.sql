IF OBJECT_ID('dbo.GRID_vwContactCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwContactCallReport
GO
-- Sales calls on a contact, the latest first.
CREATE PROCEDURE dbo.GRID_vwContactCallReport @sort nvarchar(100) = '2 DESC', @contact char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN H.IsAttachResume = 1 THEN 'RESUME' WHEN H.AttachType > '' THEN 'ATTCHMNT' ELSE '' END AS Attachment,
  H.Actual_DateTime AS Date, H.Actual_User AS [User],
       M.Description AS Method, K.Description AS Classification,
       REPLACE(CONVERT(nvarchar(1000), H.Comment), '''''', '''') AS Summary, H.AttachType AS [File Name],
       H.History_ID AS [Call ID]
INTO #rows
FROM dbo.History H
LEFT JOIN dbo.IO_HistoryMethod M ON M.Code = H.Event_Method
LEFT JOIN dbo.IO_ContactCallClass K ON K.Code = H.SalesClassification
WHERE H.SalesClassification IS NOT NULL AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
  AND H.Contact_ID = @contact
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
