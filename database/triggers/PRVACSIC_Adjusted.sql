IF OBJECT_ID('dbo.PRVACSIC_Adjusted', 'TR') IS NOT NULL DROP TRIGGER dbo.PRVACSIC_Adjusted
GO
-- The audit trail tells who has given or taken vacation and sick hours by hand.
CREATE TRIGGER dbo.PRVACSIC_Adjusted ON dbo.PRVACSIC FOR INSERT AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, NewValue, IsPayrollRelated, ChangeUser)
SELECT 'EM', EMPLOYEEKEY, ISNULL(RTRIM(PLANTYPE), '') + ' Hours' + ISNULL(', ' + RTRIM(PLANCODE), ''),
  CASE WHEN EARNEDAMOUNT > 0 THEN '+' ELSE '' END + CONVERT(nvarchar(20), EARNEDAMOUNT), 1, dbo.CurrentUserKey()
FROM inserted
WHERE SOURCE IN ('ADJUSTMENT', 'RESET') AND EMPLOYEEKEY IS NOT NULL
GO
