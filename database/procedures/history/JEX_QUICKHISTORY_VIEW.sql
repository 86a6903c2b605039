IF OBJECT_ID('dbo.JEX_QUICKHISTORY_VIEW', 'P') IS NOT NULL DROP PROCEDURE dbo.JEX_QUICKHISTORY_VIEW
GO
-- The latest history of a record as lines of text: a heading, the comment and an empty line for each entry. Filter:
-- events between slashes, or nothing for all; count: 0 for all.
CREATE PROCEDURE dbo.JEX_QUICKHISTORY_VIEW @context char(2), @record char(8), @filter varchar(1000) = '', @count int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(varchar(10), H.Actual_DateTime, 101) + ' ' + CONVERT(varchar(5), H.Actual_DateTime, 108) + '  ' + ISNULL(RTRIM(H.Actual_User), '') + '  ' + ISNULL(RTRIM(E.Description), RTRIM(H.Event)) + ISNULL(': ' + ISNULL(H.InternetSMTPSubject, H.Event_Additional), '') AS Heading,
       CONVERT(varchar(8000), H.Comment) AS Comment, '' AS Space_
FROM (SELECT H.*, ROW_NUMBER() OVER (ORDER BY H.Actual_DateTime DESC, H.History_ID DESC) AS Place FROM dbo.History H
      WHERE CASE @context WHEN 'EM' THEN H.Employee_ID WHEN 'CM' THEN H.Customer_ID WHEN 'DV' THEN H.Division_ID WHEN 'CT' THEN H.Contact_ID WHEN 'OM' THEN H.Order_ID WHEN 'OA' THEN H.Assignment_ID END = @record
        AND H.IsPayrollRelated = 0 AND (ISNULL(@filter, '') = '' OR @filter LIKE '%/' + RTRIM(H.Event) + '/%')) H
LEFT JOIN dbo.IO_HistoryEvent E ON E.Code = H.Event
WHERE @count = 0 OR H.Place <= @count
ORDER BY H.Place
GO
