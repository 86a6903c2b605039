IF OBJECT_ID('dbo.Resume_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.Resume_Changed
GO
-- Keeps when and by whom a row of Resume was changed.
CREATE TRIGGER dbo.Resume_Changed ON dbo.Resume FOR UPDATE AS
SET NOCOUNT ON
IF NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), Mod_User = dbo.CurrentUserKey()
  FROM dbo.Resume T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
GO
