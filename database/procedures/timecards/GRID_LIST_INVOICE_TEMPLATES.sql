IF OBJECT_ID('dbo.GRID_LIST_INVOICE_TEMPLATES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_INVOICE_TEMPLATES
GO
-- Layouts of invoices with their templates.
CREATE PROCEDURE dbo.GRID_LIST_INVOICE_TEMPLATES @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Code AS Identification, Description, CrystalRPT AS [Form Description], FormDescription AS [Invoice Format]
INTO #rows
FROM dbo.CodeRMInvoiceFormat
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
