IF OBJECT_ID('dbo.GRID_vwOrderMasterRequirements', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderMasterRequirements
GO
-- Assignment requirements of an order.
CREATE PROCEDURE dbo.GRID_vwOrderMasterRequirements @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(K.Description, R.Assignment_Requirement) AS Requirement, R.Comment, R.ORDER_ID AS [Order ID],
  R.Assignment_Requirement AS [Requirement Code]
INTO #rows
FROM dbo.OrderMasterAssignmentRequirements R
LEFT JOIN dbo.IO_AssignmentRequirements K ON K.Code = R.Assignment_Requirement
WHERE R.ORDER_ID = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
