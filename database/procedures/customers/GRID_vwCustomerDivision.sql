IF OBJECT_ID('dbo.GRID_vwCustomerDivision', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerDivision
GO
-- Divisions of a customer; hidden ones only on request.
CREATE PROCEDURE dbo.GRID_vwCustomerDivision @sort nvarchar(100) = '1', @customer char(8) = NULL, @hidden int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.Division_Name AS Division, D.Address1 AS Address, D.City, D.StateCode AS State, D.Phone, D.Branch_ID AS Branch,
  D.User_Service AS Service, D.User_Sales AS Sales, L.Description AS Level,
  (SELECT COUNT(*) FROM dbo.OrderMaster O
    WHERE O.Division_ID = D.Division_ID AND O.End_Actual_date IS NULL) AS [Open Orders],
  D.Division_ID AS [Division ID]
INTO #rows
FROM dbo.DivisionMaster D
LEFT JOIN dbo.IO_DivisionLevel L ON L.Code = D.Sales_Level
WHERE D.Customer_ID = @customer AND (D.is_hidden = 0 OR @hidden = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
