IF OBJECT_ID('dbo.BC_ITW_CheckBatchStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.BC_ITW_CheckBatchStatus
GO
-- Notes how far a background check is. The status is what BC_ITW_CheckStatus has read: a word, and the report's
-- address; without one the batch keeps its state.
CREATE PROCEDURE dbo.BC_ITW_CheckBatchStatus @batch int, @employee char(8), @user nvarchar(36),
  @status nvarchar(1100) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @report nvarchar(1000)
IF CHARINDEX(' https://', @status) > 0 SET @report = SUBSTRING(@status, CHARINDEX(' https://', @status) + 1, 1000)
UPDATE B
SET ModifyDateTime = GETDATE(), ResultText = ISNULL(@report, B.ResultText),
  Status = CASE WHEN @status LIKE 'COMPLETE%' THEN 'COM' WHEN @status LIKE 'ERROR%' THEN 'ERR'
    WHEN @status LIKE 'PENDING%' THEN 'SUB' ELSE B.Status END
FROM dbo.BC_Batch B
WHERE B.Batch_ID = @batch AND B.EMPLOYEE_ID = @employee
  -- The service answers for the newest check that it has got: until then with the report of the one before.
  AND NOT EXISTS (SELECT *
    FROM dbo.BC_Batch O
    WHERE O.EMPLOYEE_ID = @employee
      AND (O.Batch_ID < @batch AND O.ResultText = @report
        OR O.Batch_ID > @batch AND O.Status <> 'NOR' AND ISNULL(O.merged_id, '') = ISNULL(B.merged_id, '')))
GO
