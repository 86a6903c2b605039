IF OBJECT_ID('dbo.TIMECARD_HOURS', 'V') IS NOT NULL DROP VIEW dbo.TIMECARD_HOURS
GO
-- The columns of #hours for TIMECARD_BATCHES_BUILD. LineNumber names the line in messages; PayRate and BillRate only
-- where they are not those of the assignment; TimecardKey is given back.
CREATE VIEW dbo.TIMECARD_HOURS AS
SELECT LineNumber, AssignmentKey, PayBillCode, CONVERT(money, Units) AS Units, WeekEnding, PayRateOverride AS PayRate,
  BillRateOverride AS BillRate, Reference, Reference AS Field1, Reference AS Field2, Reference AS Field3,
  LineNumber AS IsCertified, LineNumber AS IsApproved, LineNumber AS TimecardKey
FROM dbo.IMPORT_IIF
WHERE ImportKey IS NULL
GO
