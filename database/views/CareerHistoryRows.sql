IF OBJECT_ID('dbo.CareerHistoryRows', 'V') IS NOT NULL DROP VIEW dbo.CareerHistoryRows
GO
-- What was done to place somebody, as candidates and contacts show it in lines of text.
CREATE VIEW dbo.CareerHistoryRows AS
SELECT H.Employee_ID, H.Contact_ID, H.Order_ID, H.Actual_DateTime,
  CONVERT(nvarchar(10), H.Actual_DateTime, 101) + ' '
    + LTRIM(RIGHT(CONVERT(nvarchar(26), H.Actual_DateTime, 100), 7)) + '  ' + ISNULL(RTRIM(H.Actual_User), '') + '  '
    + T.About + ISNULL(', ' + H.Event_Additional, '') AS Heading,
  CASE
    WHEN H.InternetSMTPSubject > '' AND H.InternetSMTPSubject <> T.About
      THEN H.InternetSMTPSubject + CHAR(13) + CHAR(10)
    ELSE ''
  END + ISNULL(H.Comment, '') AS Comment
FROM dbo.History H
JOIN dbo.IO_HistoryEvent V ON V.Code = H.Event AND V.CodeClass = 'CP'
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = H.Order_ID
CROSS APPLY (SELECT V.Description + ISNULL(': ' + O.Position_Title, '') AS About) T
WHERE H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1
GO
