IF OBJECT_ID('dbo.GRID_vwCustomerCompetitor', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerCompetitor
GO
-- Competitors seen at a customer.
CREATE PROCEDURE dbo.GRID_vwCustomerCompetitor @sort nvarchar(100) = '1', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT K.Description AS Competitor, I.Description AS Information, C.ActualDate AS Date, C.Bill_Rate AS [Bill Rate],
  C.Pay_Rate AS [Pay Rate], C.Comment, C.Competitor_ID AS [Competitor ID]
INTO #rows
FROM dbo.CustomerCompetitor C
LEFT JOIN dbo.IO_Competitor K ON K.Code = C.Competitor
LEFT JOIN dbo.IO_CompetitorInformation I ON I.Code = C.Information
WHERE C.Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
