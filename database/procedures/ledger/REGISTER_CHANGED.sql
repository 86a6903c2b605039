IF OBJECT_ID('dbo.REGISTER_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.REGISTER_CHANGED
GO
-- Tells the company's audit trail who has changed, voided or deleted a checkbook entry that was made by hand.
CREATE PROCEDURE dbo.REGISTER_CHANGED @register int, @what nvarchar(150) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, ChangeUser)
SELECT 'PR', K.Company, RTRIM(R.CheckbookKey) + ISNULL(', ' + dbo.ShortCheckNumber(R.CheckNumber), ''), T.Entry, @what,
  dbo.CurrentUserKey()
FROM dbo.GL_CHECKBOOK_REGISTER R
CROSS APPLY (SELECT ISNULL(dbo.CheckbookCompany(R.CheckbookKey), R.TAX_GROUP) AS Company) K
CROSS APPLY (SELECT dbo.CheckbookEntryText(R.PAYEE, R.Amount, R.checkdate) AS Entry) T
WHERE R.RegisterKey = @register AND R.Type = 'M' AND K.Company IS NOT NULL AND T.Entry <> @what
GO
