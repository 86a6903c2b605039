IF OBJECT_ID('dbo.GRID_vwHistoryAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryAssignment
GO
-- The history of an assignment, the latest first. Items: 0 all, 1 attachments and resumes, 2 resumes.
CREATE PROCEDURE dbo.GRID_vwHistoryAssignment @sort varchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT H.Actual_DateTime AS Date, H.Actual_User AS [User], CASE WHEN H.IsAttachResume = 1 THEN 'Resume' WHEN H.AttachType > '' THEN 'Attchmnt' ELSE '' END AS Item, E.Description AS Event,
       ISNULL(H.InternetSMTPSubject, H.Event_Additional) AS Subject, H.Employee_Name AS Name, REPLACE(CONVERT(varchar(1000), H.Comment), '''''', '''') AS Comment, H.AttachType AS [File Name], H.Employee_ID AS [Employee ID],
       H.Customer_ID AS [Customer ID], H.Division_ID AS [Division ID], H.Contact_ID AS [Contact ID], H.Order_ID AS [Order ID], H.Assignment_ID AS [Assignment ID], M.Description AS Method,
       CONVERT(int, H.IsPayrollRelated) AS Payroll, H.History_ID AS [History ID], '' AS Changed
INTO #rows
FROM dbo.History H LEFT JOIN dbo.IO_HistoryEvent E ON E.Code = H.Event LEFT JOIN dbo.IO_HistoryMethod M ON M.Code = H.Event_Method
WHERE H.Assignment_ID = @record AND (@items = 0 OR H.IsAttachResume = 1 OR @items = 1 AND H.AttachType > '')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
