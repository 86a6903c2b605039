IF OBJECT_ID('dbo.BC_ITW_CheckBatchStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.BC_ITW_CheckBatchStatus
GO
-- Notes that somebody asks for the state of a background check. What the checking service reports is written into the
-- batch by the transfer, a process of its own.
CREATE PROCEDURE dbo.BC_ITW_CheckBatchStatus @batch int, @employee char(8), @user nvarchar(36) AS
SET NOCOUNT ON
UPDATE dbo.BC_Batch SET ModifyDateTime = GETDATE() WHERE Batch_ID = @batch AND EMPLOYEE_ID = @employee
GO
