IF OBJECT_ID('dbo.GRID_TOBRIN', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_TOBRIN
GO
-- What a prospect list holds. Calls and appointments go by the order where there is one; but who is to be called is the
-- contact, also of those who were found by what they have ordered.
CREATE PROCEDURE dbo.GRID_TOBRIN @sort nvarchar(100) = '2', @list int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT
  CASE WHEN T.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  R.CustomerName AS Customer, R.DivisionName AS Division, R.ContactName AS Contact, T.Title, R.Phone, D.City,
  D.StateCode AS State,
  (SELECT MAX(H.Actual_DateTime)
    FROM dbo.History H
    WHERE H.Contact_ID = R.ContactKey AND H.SalesClassification IS NOT NULL) AS [Last Call],
  D.User_Sales AS Sales, T.InternetSMTPEmail AS [Email Address], R.CustomerKey AS [Customer Key],
  R.DivisionKey AS [Division Key], R.ContactKey AS [Contact Key],
  CASE WHEN R.ContactKey > '' THEN '' ELSE R.OrderKey END AS [Order Key]
INTO #rows
FROM dbo.USListResult R
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = R.DivisionKey
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = R.ContactKey
WHERE R.USListKey = @list
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
