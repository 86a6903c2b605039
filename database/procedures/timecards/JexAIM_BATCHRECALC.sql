IF OBJECT_ID('dbo.JexAIM_BATCHRECALC', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BATCHRECALC
GO
-- Counts the timecards of all batches that are still worked on.
CREATE PROCEDURE dbo.JexAIM_BATCHRECALC AS
SET NOCOUNT ON
UPDATE B SET TransactionCount = T.Cards
FROM dbo.AIM_Batch B CROSS APPLY (SELECT COUNT(*) AS Cards FROM dbo.AIM_Timecard T WHERE T.BatchKey = B.BatchKey) T
WHERE B.IsArchived = 0 AND (B.PayrollStatus <> '700' OR B.BillingStatus <> '700') AND B.TransactionCount <> T.Cards
GO
