IF OBJECT_ID('dbo.POSTAL_CODE_EDITABLE', 'P') IS NOT NULL DROP PROCEDURE dbo.POSTAL_CODE_EDITABLE
GO
-- 1 when the residence of an employee (EM) or the place of a division (DV) may change, 0 while it has timecards in a
-- batch that was proofed or approved: their taxes go by the old place.
CREATE PROCEDURE dbo.POSTAL_CODE_EDITABLE @context char(2), @record char(8) AS
SET NOCOUNT ON
SELECT
  CASE
    WHEN EXISTS (SELECT * FROM dbo.AIM_Timecard T
      JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey
      JOIN dbo.CodeAIMTransferStatus S ON S.Code = B.PayrollStatus
      LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = T.AssignmentKey
      WHERE S.Description IN ('Proofing OK', 'Approved')
        AND (@context = 'EM' AND T.EmployeeKey = @record OR @context = 'DV' AND A.Division_ID = @record)) THEN 0
    ELSE 1
  END AS IsEditable
GO
