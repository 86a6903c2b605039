IF OBJECT_ID('dbo.INVOICE_REPRINT_TCBATCH', 'P') IS NOT NULL DROP PROCEDURE dbo.INVOICE_REPRINT_TCBATCH
GO
-- Lets the invoices with timecards of a batch go out again, and answers how many they are.
CREATE PROCEDURE dbo.INVOICE_REPRINT_TCBATCH @batch int, @user nvarchar(36) AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @print int, @invoices int
BEGIN TRANSACTION
EXEC dbo.TAKE_NUMBERS 'INVOICE_PRINT', 1, @print OUTPUT
UPDATE I
SET IsPrintNeeded = @print
FROM dbo.AR_INVOICE I
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = I.DocumentKey
WHERE R.VoidDate IS NULL
  AND I.DocumentKey IN (SELECT L.DocumentKey
    FROM dbo.AIM_Timecard T
    JOIN dbo.AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey
    JOIN dbo.AR_INVOICE_DETAIL L ON L.TimecardDetailKey = D.TimecardDetailKey
    WHERE T.BatchKey = @batch AND L.VoidDate IS NULL)
SET @invoices = @@ROWCOUNT
COMMIT TRANSACTION
SELECT @invoices AS Invoices
GO
