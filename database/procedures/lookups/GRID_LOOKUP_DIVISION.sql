IF OBJECT_ID('dbo.GRID_LOOKUP_DIVISION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_DIVISION
GO
-- Divisions in whose own or whose customer's name each word of the search text begins a word, or whose phone it is; all
-- of them without one. Hidden ones only on request.
CREATE PROCEDURE dbo.GRID_LOOKUP_DIVISION @sort nvarchar(100) = '2', @search nvarchar(100) = NULL,
  @hidden char(1) = '0' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @phone nvarchar(100)
SET @phone = '%' + dbo.SearchedPhone(@search) + '%'
SELECT '0' AS [Select], C.Customer_Name AS [Customer Name], D.Division_Name AS [Division Name], D.Phone, D.City,
  D.StateCode AS State, D.Branch_ID AS Branch, D.Sales_Level AS Level, ISNULL(P.Profiles, 0) AS [Billing Profiles],
  CASE WHEN D.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  D.InternetSMTPEmail AS [Email Address], D.Division_ID AS [Division ID]
INTO #rows
FROM dbo.DivisionMaster D
JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
LEFT JOIN (SELECT CustomerKey, COUNT(*) AS Profiles FROM dbo.CustomerBillingProfile GROUP BY CustomerKey) P
  ON P.CustomerKey = D.Customer_ID
WHERE (D.is_hidden = 0 OR @hidden = '1')
  AND (@search IS NULL
    OR D.Division_ID IN (SELECT Record_ID FROM dbo.NamesAtCustomerLike('D', @search))
    OR @phone > '' AND D.Phone LIKE @phone)
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
