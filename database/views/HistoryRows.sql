IF OBJECT_ID('dbo.HistoryRows', 'V') IS NOT NULL DROP VIEW dbo.HistoryRows
GO
-- History entries as lists show them. Of an entry that concerns somebody's pay only those who may see that get the
-- texts.
CREATE VIEW dbo.HistoryRows AS
SELECT H.Actual_DateTime AS Date, H.Actual_User AS [User],
  CASE WHEN H.IsAttachResume = 1 THEN 'Resume' WHEN H.AttachType > '' THEN 'Attchmnt' ELSE '' END AS Item,
  E.Description AS Event,
  CASE
    WHEN H.IsPayrollRelated = 1 AND dbo.MaySeePayroll() = 0 THEN ''
    ELSE ISNULL(H.InternetSMTPSubject, H.Event_Additional)
  END AS Subject,
  CASE
    WHEN H.IsPayrollRelated = 1 AND dbo.MaySeePayroll() = 0 THEN ''
    ELSE CONVERT(nvarchar(1000), H.Comment)
  END AS Comment,
  CASE WHEN H.IsPayrollRelated = 1 AND dbo.MaySeePayroll() = 0 THEN '' ELSE H.AttachType END AS [File Name],
  H.Employee_Name, H.Customer_Name, H.Contact_Name, H.Employee_ID, H.Customer_ID, H.Division_ID, H.Contact_ID,
  H.Order_ID, H.Assignment_ID, M.Description AS Method, CONVERT(int, H.IsPayrollRelated) AS Payroll, H.History_ID
FROM dbo.History H
LEFT JOIN dbo.IO_HistoryEvent E ON E.Code = H.Event
LEFT JOIN dbo.IO_HistoryMethod M ON M.Code = H.Event_Method
GO
