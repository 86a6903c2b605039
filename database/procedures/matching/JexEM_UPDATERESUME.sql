IF OBJECT_ID('dbo.JexEM_UPDATERESUME', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_UPDATERESUME
GO
-- Stores an employee's resume, rich and for searches; empty texts delete it. For TStoredProcedure: one row with the
-- parameters.
CREATE PROCEDURE dbo.JexEM_UPDATERESUME @EmployeeID char(8), @ResumeRTF nvarchar(max), @ResumeTXT nvarchar(max) AS
SET NOCOUNT ON
IF ISNULL(DATALENGTH(@ResumeRTF), 0) = 0 AND ISNULL(DATALENGTH(@ResumeTXT), 0) = 0
  DELETE dbo.Resume WHERE Employee_ID = @EmployeeID
ELSE
BEGIN
  UPDATE dbo.Resume
  SET Resume_RTF = @ResumeRTF, Resume_Text = @ResumeTXT, Mod_Date_Time = GETDATE(), Mod_User = dbo.CurrentUserKey()
  WHERE Employee_ID = @EmployeeID
  IF @@ROWCOUNT = 0
    INSERT INTO dbo.Resume (Employee_ID, Resume_RTF, Resume_Text, Mod_Date_Time, Mod_User)
    VALUES (@EmployeeID, @ResumeRTF, @ResumeTXT, GETDATE(), dbo.CurrentUserKey())
END
SELECT @EmployeeID AS EmployeeID, NULL AS ResumeRTF, NULL AS ResumeTXT
GO
