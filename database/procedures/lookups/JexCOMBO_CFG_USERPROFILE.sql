IF OBJECT_ID('dbo.JexCOMBO_CFG_USERPROFILE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexCOMBO_CFG_USERPROFILE
GO
-- Users for drop-downs: "id - first last name". Under branch security those whose branch the connected user may see.
CREATE PROCEDURE dbo.JexCOMBO_CFG_USERPROFILE AS
SET NOCOUNT ON
DECLARE @isFiltered int
SET @isFiltered = 1
IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE')
  SET @isFiltered = 0
SELECT RTRIM(User_ID) + ' - ' + RTRIM(First_Name) + ' ' + RTRIM(Last_Name) AS UserText
FROM dbo.CFG_UserProfile
WHERE IsVisible = 1
  AND (@isFiltered = 0
    OR User_ID = dbo.CurrentUserKey()
    OR branch_id IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches))
ORDER BY User_ID
GO
