IF OBJECT_ID('dbo.GRID_LOOKUP_CONTACT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_CONTACT
GO
-- Contacts with a name of their own or their customer's for each word of the search text, or whose phone it is; all of
-- them without one. Hidden ones only on request.
CREATE PROCEDURE dbo.GRID_LOOKUP_CONTACT @sort nvarchar(100) = '2', @search nvarchar(100) = NULL,
  @hidden char(1) = '0' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @phone nvarchar(100)
SET @phone = '%' + dbo.SearchedPhone(@search) + '%'
SELECT '0' AS [Select], RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name) AS [Contact Name], C.Title, C.Phone,
  C.Phone_Extension AS Extension, M.Customer_Name AS [Customer Name], D.Division_Name AS [Division Name], C.City,
  C.StateCode AS State,
  CASE WHEN C.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  C.InternetSMTPEmail AS [Email Address], C.Contact_ID AS [Contact ID]
INTO #rows
FROM dbo.ContactMaster C
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = D.Customer_ID
WHERE (C.INACTIVE = 0 OR @hidden = '1')
  AND (@search IS NULL
    OR C.Contact_ID IN (SELECT Record_ID FROM dbo.NamesAtCustomerLike('P', @search))
    OR @phone > '' AND (C.Phone LIKE @phone OR C.MobilePhone LIKE @phone))
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
