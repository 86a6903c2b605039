IF OBJECT_ID('dbo.CustomerMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CustomerMaster_Changed
GO
-- Keeps when and by whom a row of CustomerMaster was changed. Invoices that haven't gone out yet get a corrected name.
CREATE TRIGGER dbo.CustomerMaster_Changed ON dbo.CustomerMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(Customer_Name)
  UPDATE N SET BPName = I.Customer_Name
  FROM dbo.INVOICE_UNSENT N
  JOIN inserted I ON I.Customer_ID = N.CustomerKey
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.CustomerMaster T
  JOIN inserted I ON I.Customer_ID = T.Customer_ID
GO
