IF OBJECT_ID('dbo.OrderMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.OrderMaster_Changed
GO
-- Keeps when and by whom a row of OrderMaster was changed; the customer is that of the division.
CREATE TRIGGER dbo.OrderMaster_Changed ON dbo.OrderMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(Division_ID)
  UPDATE T SET Customer_ID = D.Customer_ID
  FROM dbo.OrderMaster T JOIN inserted I ON I.Order_ID = T.Order_ID JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID
  WHERE ISNULL(T.Customer_ID, '') <> D.Customer_ID
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey() FROM dbo.OrderMaster T JOIN inserted I ON I.Order_ID = T.Order_ID
GO
