IF OBJECT_ID('dbo.Biography_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.Biography_Changed
GO
-- Keeps when and by whom a row of Biography was changed.
CREATE TRIGGER dbo.Biography_Changed ON dbo.Biography FOR UPDATE AS
SET NOCOUNT ON
IF NOT UPDATE(ModifyDateTime)
  UPDATE T SET ModifyDateTime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.Biography T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
GO
