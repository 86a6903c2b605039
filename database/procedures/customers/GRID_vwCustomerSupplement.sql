IF OBJECT_ID('dbo.GRID_vwCustomerSupplement', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerSupplement
GO
-- Descriptions of work sites that orders of a customer may refer to.
CREATE PROCEDURE dbo.GRID_vwCustomerSupplement @sort nvarchar(100) = '1', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.Description, S.ActualDate AS Date, W.Description AS Lifting, S.Safety_Comment AS [Safety Comment],
  S.Supplement_ID AS [Supplement ID]
INTO #rows
FROM dbo.WorksiteSupplement S LEFT JOIN dbo.IO_Weight W ON W.Code = S.Lifting_Weight
WHERE S.Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
