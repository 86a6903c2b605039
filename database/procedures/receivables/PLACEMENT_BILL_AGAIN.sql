IF OBJECT_ID('dbo.PLACEMENT_BILL_AGAIN', 'P') IS NOT NULL DROP PROCEDURE dbo.PLACEMENT_BILL_AGAIN
GO
-- Placements on the lines in the caller's #line, which are void, can be invoiced again, unless somebody else has that job
-- now. Of a fee that is invoiced in parts that is the void one, with what waits already.
CREATE PROCEDURE dbo.PLACEMENT_BILL_AGAIN AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
UPDATE O
SET InvoicePrintDate = NULL,
  InvoiceAmount =
    CASE
      WHEN ISNULL(O.InvoiceAmount, 0) = 0 THEN O.InvoiceAmount -- the actual fee
      WHEN O.InvoicePrintDate IS NULL THEN O.InvoiceAmount + V.Amount
      ELSE V.Amount
    END
FROM dbo.OrderCareer O
JOIN (SELECT L.OrderKey, L.EmployeeKey, SUM(L.SLSAmount) AS Amount
  FROM #line C
  JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = C.DocumentKey AND L.SequenceKey = C.SequenceKey
  WHERE L.AssignmentKey IS NULL
    AND NOT EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL X -- it was adjusted
      WHERE X.DocumentKey = L.DocumentKey AND X.OrderKey = L.OrderKey AND X.AssignmentKey IS NULL AND X.VoidDate IS NULL)
  GROUP BY L.OrderKey, L.EmployeeKey) V ON V.OrderKey = O.Order_ID AND V.EmployeeKey = O.Employee_ID
GO
