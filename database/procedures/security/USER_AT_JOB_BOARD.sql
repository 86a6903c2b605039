IF OBJECT_ID('dbo.USER_AT_JOB_BOARD', 'P') IS NOT NULL DROP PROCEDURE dbo.USER_AT_JOB_BOARD
GO
-- Notes that a user has a contact at the job board, and its password: the own one; administrators that of all.
CREATE PROCEDURE dbo.USER_AT_JOB_BOARD @user nvarchar(36), @password nvarchar(50) AS
SET NOCOUNT ON
UPDATE dbo.CFG_UserProfile SET IsUserInDataFrenzy = 1, DataFrenzy_Password = @password
WHERE User_ID = @user AND (@user = dbo.CurrentUserKey() OR dbo.IsAdministrator() = 1)
GO
