IF OBJECT_ID('dbo.CodePayBill_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CodePayBill_Changed
GO
-- A pay code that is no longer shown on orders and assignments loses its rates there.
CREATE TRIGGER dbo.CodePayBill_Changed ON dbo.CodePayBill FOR UPDATE AS
SET NOCOUNT ON
IF NOT UPDATE(IsShowOnOMAndOA) RETURN
DELETE
FROM dbo.OrderMasterPayCodes
WHERE PayCode IN (SELECT I.Code FROM inserted I JOIN deleted D ON D.Code = I.Code
  WHERE I.IsShowOnOMAndOA = 0 AND D.IsShowOnOMAndOA = 1)
DELETE
FROM dbo.OrderAssignmentPayCodes
WHERE PayCode IN (SELECT I.Code FROM inserted I JOIN deleted D ON D.Code = I.Code
  WHERE I.IsShowOnOMAndOA = 0 AND D.IsShowOnOMAndOA = 1)
GO
