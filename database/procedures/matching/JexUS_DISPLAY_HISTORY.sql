IF OBJECT_ID('dbo.JexUS_DISPLAY_HISTORY', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_DISPLAY_HISTORY
GO
-- A history entry as lines of text.
CREATE PROCEDURE dbo.JexUS_DISPLAY_HISTORY @history char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT L.Line
FROM dbo.History H
LEFT JOIN dbo.IO_HistoryEvent V ON V.Code = H.Event
CROSS APPLY (SELECT 1 AS Place,
    CONVERT(nvarchar(max),
      CONVERT(nvarchar(10), H.Actual_DateTime, 101) + ' '
        + LTRIM(RIGHT(CONVERT(nvarchar(26), H.Actual_DateTime, 100), 7)) + '  '
        + ISNULL(RTRIM(H.Actual_User), '')) AS Line
  UNION ALL
  SELECT 2, ISNULL(V.Description, H.Event) + ISNULL(': ' + H.Event_Additional, '')
  UNION ALL
  SELECT 3, H.Employee_Name
  WHERE H.Employee_Name > ''
  UNION ALL
  SELECT 4, H.Customer_Name + ISNULL(' / ' + H.Contact_Name, '')
  WHERE H.Customer_Name > ''
  UNION ALL
  SELECT 5, H.InternetSMTPSubject
  WHERE H.InternetSMTPSubject > ''
  UNION ALL
  SELECT 6, H.Comment) L
WHERE H.History_ID = @history AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
ORDER BY L.Place
GO
