IF OBJECT_ID('dbo.AP_GET_SUMMARY', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GET_SUMMARY
GO
-- What the agency owes a vendor, by age, and the invoices so far.
CREATE PROCEDURE dbo.AP_GET_SUMMARY @vendor char(8), @company nvarchar(15) = NULL AS
SET NOCOUNT ON
SELECT SUM(Balance) AS Balance,
  SUM(CASE WHEN Balance > 0 AND Age <= 30 THEN Balance ELSE 0 END) AS To30,
  SUM(CASE WHEN Balance > 0 AND Age BETWEEN 31 AND 60 THEN Balance ELSE 0 END) AS To60,
  SUM(CASE WHEN Balance > 0 AND Age BETWEEN 61 AND 90 THEN Balance ELSE 0 END) AS To90,
  SUM(CASE WHEN Balance > 0 AND Age > 90 THEN Balance ELSE 0 END) AS Older,
  -SUM(CASE WHEN Balance < 0 THEN Balance ELSE 0 END) AS Unapplied,
  SUM(IsInvoice) AS Invoices, SUM(IsInvoice * Amount) AS InvoiceAmount,
  SUM(CASE WHEN YEAR(document_date) = YEAR(GETDATE()) THEN IsInvoice ELSE 0 END) AS InvoicesYear,
  SUM(CASE WHEN YEAR(document_date) = YEAR(GETDATE()) THEN IsInvoice * Amount ELSE 0 END) AS InvoiceAmountYear
FROM (SELECT Balance, Amount, document_date, DATEDIFF(day, document_date, GETDATE()) AS Age,
    CASE WHEN document_type = 'INV' THEN 1 ELSE 0 END AS IsInvoice
  FROM dbo.AP_DOCUMENT
  WHERE Vendor_ID = @vendor AND (ISNULL(@company, '(ALL)') = '(ALL)' OR tax_group = @company) AND VoidDate IS NULL) D
GO
