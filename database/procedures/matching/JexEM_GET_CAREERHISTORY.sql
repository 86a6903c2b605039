IF OBJECT_ID('dbo.JexEM_GET_CAREERHISTORY', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_GET_CAREERHISTORY
GO
-- The career history of a candidate, for one order or all, as lines of text.
CREATE PROCEDURE dbo.JexEM_GET_CAREERHISTORY @order char(8) = NULL, @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(nvarchar(10), H.Actual_DateTime, 101) + ' '
    + LTRIM(RIGHT(CONVERT(nvarchar(26), H.Actual_DateTime, 100), 7)) + '  ' + ISNULL(RTRIM(H.Actual_User), '') + '  '
    + T.About AS Heading,
  CASE
    WHEN H.InternetSMTPSubject > '' AND H.InternetSMTPSubject <> T.About
      THEN H.InternetSMTPSubject + CHAR(13) + CHAR(10)
    ELSE ''
  END + ISNULL(REPLACE(CONVERT(nvarchar(max), H.Comment), '''''', ''''), '') AS Comment,
  '' AS Space_
FROM dbo.History H
JOIN dbo.IO_HistoryEvent V ON V.Code = H.Event AND V.CodeClass = 'CP'
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = H.Order_ID
CROSS APPLY (SELECT V.Description + ISNULL(': ' + O.Position_Title, '') AS About) T
WHERE H.Employee_ID = @record
  AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
  AND (@order IS NULL OR H.Order_ID = @order)
ORDER BY H.Actual_DateTime DESC
GO
