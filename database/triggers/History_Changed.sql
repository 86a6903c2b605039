IF OBJECT_ID('dbo.History_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.History_Changed
GO
-- Keeps when what an entry says was changed.
CREATE TRIGGER dbo.History_Changed ON dbo.History FOR UPDATE AS
SET NOCOUNT ON
IF NOT UPDATE(ModifyDateTime) AND (UPDATE(Comment) OR UPDATE(Event) OR UPDATE(Actual_DateTime) OR UPDATE(Actual_User))
  UPDATE T
  SET ModifyDateTime = GETDATE()
  FROM dbo.History T
  JOIN inserted I ON I.History_ID = T.History_ID
GO
