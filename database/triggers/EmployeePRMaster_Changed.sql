IF OBJECT_ID('dbo.EmployeePRMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeePRMaster_Changed
GO
-- Keeps when and by whom a row of EmployeePRMaster was changed.
CREATE TRIGGER dbo.EmployeePRMaster_Changed ON dbo.EmployeePRMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.EmployeePRMaster T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
GO
