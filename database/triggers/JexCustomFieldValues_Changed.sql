IF OBJECT_ID('dbo.JexCustomFieldValues_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.JexCustomFieldValues_Changed
GO
-- The timesheet service is told of the agency's own fields, too, which the audit trail leaves out. Their names begin
-- with the kind of the record.
CREATE TRIGGER dbo.JexCustomFieldValues_Changed ON dbo.JexCustomFieldValues FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\System\Halvern\APIURL' AND ValueString > '')
  INSERT INTO dbo.ZozuDudidChange (Context, RecordKey, ChangeUser)
  SELECT DISTINCT LEFT(ComponentID, 2), LEFT(ComponentKey, 8), dbo.CurrentUserKey()
  FROM inserted
  WHERE dbo.ZozuDudidKnows(LEFT(ComponentID, 2), LEFT(ComponentKey, 8)) = 1
GO
