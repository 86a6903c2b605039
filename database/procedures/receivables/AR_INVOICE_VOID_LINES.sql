IF OBJECT_ID('dbo.AR_INVOICE_VOID_LINES', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_VOID_LINES
GO
-- Voids the lines in the caller's #line, which AR_INVOICE_LINE_CHECK has let through. Customers who have the invoice get
-- it again as it is now; one without lines isn't printed.
CREATE PROCEDURE dbo.AR_INVOICE_VOID_LINES @comment nvarchar(50) = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @print int
BEGIN TRANSACTION
UPDATE L SET VoidDate = C.Day, Reference = ISNULL(@comment, L.Reference)
FROM dbo.AR_INVOICE_DETAIL L
JOIN #line C ON C.DocumentKey = L.DocumentKey AND C.SequenceKey = L.SequenceKey
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, ChangeUser)
SELECT 'BP', D.BillingProfileKey, RTRIM(L.DocumentKey) + ', line ' + RTRIM(L.SequenceKey),
  CONVERT(nvarchar(20), L.ARAmount), CASE C.Amount WHEN 0 THEN 'Void' ELSE CONVERT(nvarchar(20), C.Amount) END,
  dbo.CurrentUserKey()
FROM #line C
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = C.DocumentKey AND L.SequenceKey = C.SequenceKey
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = L.DocumentKey AND D.BillingProfileKey IS NOT NULL
EXEC dbo.PLACEMENT_BILL_AGAIN
SELECT DocumentKey, MAX(Day) AS Day INTO #invoiced FROM #line GROUP BY DocumentKey
EXEC dbo.AR_INVOICE_CHANGED
-- With others that go out again: they are printed together.
SELECT @print = MAX(IsPrintNeeded) FROM dbo.AR_INVOICE WHERE IsPrintNeeded > 0 AND PrintDate IS NOT NULL
IF @print IS NULL EXEC dbo.TAKE_NUMBERS 'INVOICE_PRINT', 1, @print OUTPUT
UPDATE I
SET IsPrintNeeded = CASE WHEN L.Lines > 0 THEN @print ELSE 0 END
FROM dbo.AR_INVOICE I
JOIN #invoiced N ON N.DocumentKey = I.DocumentKey
CROSS APPLY (SELECT COUNT(*) AS Lines
  FROM dbo.AR_INVOICE_DETAIL
  WHERE DocumentKey = I.DocumentKey AND VoidDate IS NULL) L
WHERE L.Lines = 0 OR I.IsPrintNeeded = 0 AND I.PrintDate IS NOT NULL
COMMIT TRANSACTION
GO
