IF OBJECT_ID('dbo.CodePayBill_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CodePayBill_Changed
GO
-- A pay code that is no longer shown on orders and assignments loses its rates there. Earnings from before this was kept
-- stay insured as they were.
CREATE TRIGGER dbo.CodePayBill_Changed ON dbo.CodePayBill FOR UPDATE AS
SET NOCOUNT ON
IF UPDATE(IsSubjectWC)
  UPDATE E SET IsSubjectWC = D.IsSubjectWC
  FROM deleted D
  JOIN inserted I ON I.Code = D.Code AND I.IsSubjectWC <> D.IsSubjectWC
  JOIN dbo.PRHistEarn E ON E.EARNINGSKEY = D.Code AND E.IsSubjectWC IS NULL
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
