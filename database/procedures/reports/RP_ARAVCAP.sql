IF OBJECT_ID('dbo.RP_ARAVCAP', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_ARAVCAP
GO
-- Lines of the invoices built in a batch, against the timecards that they bill.
CREATE PROCEDURE dbo.RP_ARAVCAP @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(I.DocumentKey) AS DocumentKey, I.BPName AS Customer, I.Amount AS InvoiceAmount, D.EmployeeName AS Employee,
  D.WeekEnding, D.PayBillCode, T.BillUnits, D.Units, ROUND(T.BillExtended, 2) AS BillExtended, D.SLSAmount, D.TaxAmount,
  NULLIF(D.SLSAmount - ROUND(T.BillExtended, 2), 0) AS Difference
FROM dbo.AR_INVOICE I
JOIN dbo.AR_INVOICE_DETAIL D ON D.DocumentKey = I.DocumentKey
LEFT JOIN dbo.AIM_TimecardDetail T ON T.TimecardDetailKey = D.TimecardDetailKey
WHERE I.BATCHKEY = @batch
ORDER BY I.BPName, I.DocumentKey, D.SequenceKey
GO
