IF OBJECT_ID('dbo.GRID_vwCustomerCreditDetail', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerCreditDetail
GO
-- What is known of a customer's credit.
CREATE PROCEDURE dbo.GRID_vwCustomerCreditDetail @sort nvarchar(100) = '1 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.ActualDate AS Date, I.Description AS Information, C.Amount, C.Source, C.Comment,
  C.Credit_Detail_ID AS [Credit Detail ID]
INTO #rows
FROM dbo.CustomerCreditDetail C LEFT JOIN dbo.IO_CreditInformation I ON I.Code = C.Information
WHERE C.Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
