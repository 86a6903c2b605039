IF OBJECT_ID('dbo.RESUME_START_JOB', 'P') IS NOT NULL DROP PROCEDURE dbo.RESUME_START_JOB
GO
-- Asks the server to renew the full-text index of the resumes. An index that follows every change has nothing to renew.
CREATE PROCEDURE dbo.RESUME_START_JOB AS
SET NOCOUNT ON
SET XACT_ABORT OFF -- else a refusal would undo what the caller saves
BEGIN TRY
  IF EXISTS (SELECT * FROM msdb..sysjobs WHERE name = 'Korvel Resume Index')
    EXECUTE msdb..sp_start_job @job_name = 'Korvel Resume Index', @output_flag = 0
END TRY
BEGIN CATCH
  -- Users without a right to the server's jobs leave it to the schedule.
END CATCH
GO
