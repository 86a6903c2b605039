IF OBJECT_ID('dbo.BC_ITW_CheckBatchStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.BC_ITW_CheckBatchStatus
GO
-- Notes how far a background check is. The status is what BC_ITW_CheckStatus has read: a word, and the report's
-- address; without one the batch keeps its state.
CREATE PROCEDURE dbo.BC_ITW_CheckBatchStatus @batch int, @employee char(8), @user nvarchar(36),
  @status nvarchar(1100) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
UPDATE dbo.BC_Batch SET ModifyDateTime = GETDATE(),
  Status = CASE WHEN @status LIKE 'COMPLETE%' THEN 'COM' WHEN @status LIKE 'ERROR%' THEN 'ERR'
  WHEN @status LIKE 'PENDING%' THEN 'SUB' ELSE Status END,
  ResultText = CASE
  WHEN CHARINDEX(' https://', @status) > 0 THEN SUBSTRING(@status, CHARINDEX(' https://', @status) + 1, 1000)
  ELSE ResultText END
WHERE Batch_ID = @batch AND EMPLOYEE_ID = @employee -- the service answers for the newest check that it has got
  AND NOT EXISTS (SELECT * FROM dbo.BC_Batch N
    WHERE N.EMPLOYEE_ID = @employee AND N.Batch_ID > @batch AND N.Status <> 'NOR')
GO
