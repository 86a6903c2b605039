IF OBJECT_ID('dbo.IMPORT_IIF_BATCHES', 'P') IS NOT NULL DROP PROCEDURE dbo.IMPORT_IIF_BATCHES
GO
-- Makes timecard batches of the imported lines. Files of the workforce system say which hours are certified payroll;
-- standard CSV files hold no invoice fields.
CREATE PROCEDURE dbo.IMPORT_IIF_BATCHES @name nvarchar(50), @isWorkforce int = 0, @isStandard int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
SELECT * INTO #hours FROM dbo.TIMECARD_HOURS
INSERT INTO #hours (LineNumber, AssignmentKey, PayBillCode, Units, WeekEnding, PayRate, BillRate, Reference, Field1,
  Field2, Field3, IsCertified, IsApproved)
SELECT ISNULL(I.LineNumber, I.ImportKey), I.AssignmentKey, I.PayBillCode, I.Units, I.WeekEnding, I.PayRateOverride,
  I.BillRateOverride, I.Reference, ISNULL(F.Field1, ''), ISNULL(F.Field2, ''), ISNULL(F.Field3, ''),
  CASE WHEN @isWorkforce = 1 AND LEFT(F.Certified, 1) IN ('1', 'Y', 'T') THEN 1 ELSE 0 END,
  CASE WHEN I.TransactionType = '1' THEN 1 ELSE 0 END
FROM dbo.IMPORT_IIF I
LEFT JOIN (SELECT ImportKey,
    MAX(CASE FieldNumber WHEN 12 THEN LEFT(FieldValue, 50) END) AS Field1,
    MAX(CASE FieldNumber WHEN 13 THEN LEFT(FieldValue, 50) END) AS Field2,
    MAX(CASE FieldNumber WHEN 14 THEN LEFT(FieldValue, 50) END) AS Field3,
    MAX(CASE FieldNumber WHEN 15 THEN LEFT(FieldValue, 50) END) AS Certified
  FROM dbo.IMPORT_IIF_FIELDS
  WHERE FieldNumber BETWEEN 12 AND 15 AND @isStandard = 0
  GROUP BY ImportKey) F ON F.ImportKey = I.ImportKey
EXEC dbo.TIMECARD_BATCHES_BUILD @name, 'I'
GO
