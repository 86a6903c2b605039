IF OBJECT_ID('dbo.GRID_vwOrderSearchResults', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderSearchResults
GO
-- Orders that a search has found. There may be very many: the first are there at once.
CREATE PROCEDURE dbo.GRID_vwOrderSearchResults @sort nvarchar(100) = '1', @search char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @rows nvarchar(1000)
SET @rows = 'SELECT R.*
  FROM dbo.OrderSearchResults S
  JOIN dbo.FoundOrderRows R ON R.[Order Key] = S.OrderKey
  WHERE S.SearchKey = @search' + dbo.GridOrder(@sort)
-- An index has the customers by name: of most orders, the first are there at once. Those without a known customer would
-- be missing.
IF @sort IN ('1', '1 DESC')
  AND (SELECT COUNT(*) FROM dbo.OrderSearchResults WHERE SearchKey = @search)
    > (SELECT COUNT(*) FROM dbo.OrderMaster) / 2
  AND NOT EXISTS (SELECT *
    FROM (SELECT DISTINCT Customer_ID FROM dbo.OrderMaster) O
    LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
    WHERE C.Customer_ID IS NULL)
  SET @rows = 'SELECT R.*
    FROM dbo.CustomerMaster C
    JOIN dbo.OrderMaster O ON O.Customer_ID = C.Customer_ID
    JOIN dbo.OrderSearchResults S ON S.SearchKey = @search AND S.OrderKey = O.Order_ID
    JOIN dbo.FoundOrderRows R ON R.[Order Key] = S.OrderKey'
    + REPLACE(' ORDER BY C.Customer_Name?, R.[Customer / Division]?', '?', SUBSTRING(@sort, 2, 5))
SET @rows = @rows + ' OPTION (FAST 100)'
EXEC sp_executesql @rows, N'@search char(8)', @search
GO
