IF OBJECT_ID('dbo.CustomerMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CustomerMaster_Changed
GO
-- Keeps when and by whom a row of CustomerMaster was changed.
CREATE TRIGGER dbo.CustomerMaster_Changed ON dbo.CustomerMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.CustomerMaster T
  JOIN inserted I ON I.Customer_ID = T.Customer_ID
GO
