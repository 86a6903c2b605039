IF OBJECT_ID('dbo.CHECKS_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.CHECKS_CHANGED
GO
-- Tells the audit trails of the employees who has voided the checks in the caller's #void (PRHistoryKey), or what else.
CREATE PROCEDURE dbo.CHECKS_CHANGED @what nvarchar(50) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, IsPayrollRelated, ChangeUser)
SELECT 'EM', H.EmployeeKey, 'Check ' + ISNULL(dbo.ShortCheckNumber(H.CheckNumber), ''),
  CONVERT(nvarchar(20), H.CheckAmount), @what, 1, dbo.CurrentUserKey()
FROM dbo.PRHist H
JOIN #void V ON V.PRHistoryKey = H.PRHistoryKey
WHERE H.EmployeeKey IS NOT NULL
GO
