IF OBJECT_ID('dbo.GRID_vwCustomerRequirements', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerRequirements
GO
-- What a customer asks of people before an assignment.
CREATE PROCEDURE dbo.GRID_vwCustomerRequirements @sort nvarchar(100) = '1', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(K.Description, R.Assignment_Requirement) AS Requirement, R.Comment,
  R.Assignment_Requirement AS [Requirement Code]
INTO #rows
FROM dbo.CustomerAssignmentRequirements R LEFT JOIN dbo.IO_AssignmentRequirements K ON K.Code = R.Assignment_Requirement
WHERE R.Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
