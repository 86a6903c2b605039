IF OBJECT_ID('dbo.RecordChange_Added', 'TR') IS NOT NULL DROP TRIGGER dbo.RecordChange_Added
GO
-- The timesheet service is told of each record that it mirrors and that has changed, whoever has changed it and how: on
-- its screen, by an import, a merge or another record that it follows. The number there is the service's own.
CREATE TRIGGER dbo.RecordChange_Added ON dbo.RecordChange FOR INSERT AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\System\Halvern\APIURL' AND ValueString > '')
  INSERT INTO dbo.ZozuDudidChange (Context, RecordKey, ChangeUser)
  SELECT DISTINCT Context, RecordKey, ChangeUser
  FROM inserted
  WHERE Context IN ('EM', 'CM', 'DV', 'CT', 'OM', 'OA') AND Field NOT LIKE 'Zozu Dudid%'
    AND dbo.ZozuDudidKnows(Context, RecordKey) = 1
GO
