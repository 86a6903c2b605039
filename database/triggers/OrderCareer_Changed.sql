IF OBJECT_ID('dbo.OrderCareer_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.OrderCareer_Changed
GO
-- A placement that isn't approved for billing any more, or whose employee has left, isn't invoiced by a batch that was
-- proofed before: the proof tells it. Who is placed is off the hot list where the agency wants it, as for assignments.
CREATE TRIGGER dbo.OrderCareer_Changed ON dbo.OrderCareer FOR INSERT, UPDATE AS
SET NOCOUNT ON
DECLARE @batch int
IF UPDATE(Employee_ID) AND dbo.ConfigYes('Workflow\Automated Updates\EMRemoveHotOnAssign') = 1
  UPDATE E SET hotdate = NULL, hotcomment = NULL
  FROM dbo.EmployeeMaster E
  JOIN inserted I ON I.Employee_ID = E.Employee_ID
  LEFT JOIN deleted D ON D.Order_ID = I.Order_ID
  WHERE E.hotdate IS NOT NULL AND ISNULL(D.Employee_ID, '') <> I.Employee_ID
IF NOT UPDATE(InvoiceIsApproved) RETURN
SELECT @batch = MAX(B.BatchKey)
FROM inserted I
JOIN deleted D ON D.Order_ID = I.Order_ID AND D.InvoiceIsApproved = 1
JOIN dbo.AIM_Timecard T ON T.OrderKey = I.Order_ID AND ISNULL(T.AssignmentKey, '') = ''
JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey AND B.BillingStatus IN ('1', '7')
WHERE I.InvoiceIsApproved = 0
IF @batch > 0 EXEC dbo.TIMECARD_BATCH_EDITED @batch
GO
