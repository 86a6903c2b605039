IF OBJECT_ID('dbo.GRID_LOOKUP_CONTACT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_CONTACT
GO
-- Contacts whose last name begins with the first word of the search text and whose first name begins with the rest, or
-- who work at a customer of that name; all of them without a search text. Hidden ones only on request.
CREATE PROCEDURE dbo.GRID_LOOKUP_CONTACT @sort nvarchar(100) = '1', @search nvarchar(100) = NULL, @hidden char(1) = '0' AS
SET NOCOUNT ON
DECLARE @last nvarchar(300), @first nvarchar(300), @whole nvarchar(300), @at int
SET @search = LTRIM(RTRIM(REPLACE(@search, ',', ' ')))
SET @at = CHARINDEX(' ', @search + ' ')
SET @last = dbo.LikeText(LEFT(@search, @at - 1)) + '%'
SET @first = dbo.LikeText(LTRIM(SUBSTRING(@search, @at, 100))) + '%'
SET @whole = dbo.LikeText(@search) + '%'
SELECT RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name) AS [Contact Name], C.Title, C.Phone, C.Phone_Extension AS Extension,
       M.Customer_Name AS [Customer Name], D.Division_Name AS [Division Name], C.City, C.StateCode AS State,
       CASE WHEN C.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?], C.InternetSMTPEmail AS [Email Address], C.Contact_ID AS [Contact ID]
INTO #rows
FROM dbo.ContactMaster C
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = D.Customer_ID
WHERE (C.INACTIVE = 0 OR @hidden = '1')
  AND (@search IS NULL OR @search > '' AND (C.Last_Name LIKE @last AND C.First_Name LIKE @first OR C.Last_Name LIKE @whole OR M.Customer_Name LIKE @whole)) OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
