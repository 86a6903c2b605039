IF OBJECT_ID('dbo.BRANCH_AT_JOB_BOARD', 'P') IS NOT NULL DROP PROCEDURE dbo.BRANCH_AT_JOB_BOARD
GO
-- Notes that the job board knows a branch: whoever posts its first job tells the board.
CREATE PROCEDURE dbo.BRANCH_AT_JOB_BOARD @branch nvarchar(8) AS
SET NOCOUNT ON
UPDATE dbo.CFG_BranchProfile SET IsBranchInDataFrenzy = 1 WHERE Branch_ID = @branch
GO
