IF OBJECT_ID('dbo.AP_IMPORT_TIMECARD', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_IMPORT_TIMECARD
GO
-- Owes vendors the hours of their people in the given timecard batches (keys with commas between them). @by: V one
-- voucher for each vendor, T for each timecard.
CREATE PROCEDURE dbo.AP_IMPORT_TIMECARD @batches nvarchar(max), @description nvarchar(100), @date datetime,
  @by nvarchar(10) AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
BEGIN TRANSACTION
EXEC sp_getapplock 'What vendors are owed', 'Exclusive', 'Transaction' -- one after the other
SELECT Vendor_ID, PRTaxGroupKey, branch_id,
  CASE @by
    WHEN 'T'
      THEN 'Timecard ' + CONVERT(nvarchar(10), TimecardKey) + ', week ending ' + CONVERT(nvarchar(10), WeekEnding, 101)
    ELSE ''
  END AS GroupText,
  CONVERT(nvarchar(30), NULL) AS DocumentNumber, CONVERT(int, NULL) AS DeductionItemKey, TimecardDetailKey, Amount
INTO #owed
FROM dbo.AP_OWED_TIMECARD
WHERE Amount <> 0 AND CHARINDEX(',' + CONVERT(nvarchar(10), BatchKey) + ',', ',' + @batches + ',') > 0
EXEC dbo.AP_IMPORT_POST @description, @date
COMMIT TRANSACTION
GO
