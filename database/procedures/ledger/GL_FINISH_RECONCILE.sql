IF OBJECT_ID('dbo.GL_FINISH_RECONCILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_FINISH_RECONCILE
GO
-- Ends the comparison with the bank's statement (checkbook keys with commas between them): 1 makes what was cleared
-- final, 0 keeps it for later. A payroll entry is cleared when all payments of its check are.
CREATE PROCEDURE dbo.GL_FINISH_RECONCILE @checkbooks nvarchar(4000), @final int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @keys nvarchar(max)
SET @keys = ',' + REPLACE(REPLACE(@checkbooks, '''', ''), ', ', ',') + ','
BEGIN TRANSACTION
UPDATE R
SET ReconcileStatus = P.Status
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN (SELECT CheckRegisterKey,
    CASE WHEN MIN(CASE ReconcileStatus WHEN 'N' THEN 0 ELSE 1 END) = 1 THEN 'C' ELSE 'N' END AS Status
  FROM dbo.PRHistPaid
  WHERE PayAmount <> 0
    AND CheckRegisterKey IN (SELECT RegisterKey FROM dbo.GL_CHECKBOOK_REGISTER WHERE ReconcileStatus IN ('N', 'C'))
  GROUP BY CheckRegisterKey) P ON P.CheckRegisterKey = R.RegisterKey
WHERE R.ReconcileStatus IN ('N', 'C')
  AND R.ReconcileStatus <> P.Status
  AND CHARINDEX(',' + RTRIM(R.CheckbookKey) + ',', @keys) > 0
IF @final = 1
BEGIN
  UPDATE P SET ReconcileStatus = CASE P.ReconcileStatus WHEN 'C' THEN 'R' ELSE P.ReconcileStatus END,
    VoidReconcileStatus = CASE P.VoidReconcileStatus WHEN 'C' THEN 'R' ELSE P.VoidReconcileStatus END
  FROM dbo.PRHistPaid P
  JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = P.CheckRegisterKey
  WHERE (P.ReconcileStatus = 'C' OR P.VoidReconcileStatus = 'C')
    AND CHARINDEX(',' + RTRIM(R.CheckbookKey) + ',', @keys) > 0
  UPDATE dbo.GL_CHECKBOOK_REGISTER
  SET ReconcileStatus = CASE ReconcileStatus WHEN 'C' THEN 'R' ELSE ReconcileStatus END,
    VoidReconcileStatus = CASE VoidReconcileStatus WHEN 'C' THEN 'R' ELSE VoidReconcileStatus END
  WHERE (ReconcileStatus = 'C' OR VoidReconcileStatus = 'C') AND CHARINDEX(',' + RTRIM(CheckbookKey) + ',', @keys) > 0
END
COMMIT TRANSACTION
GO
