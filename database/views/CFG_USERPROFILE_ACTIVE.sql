IF OBJECT_ID('dbo.CFG_USERPROFILE_ACTIVE', 'V') IS NOT NULL DROP VIEW dbo.CFG_USERPROFILE_ACTIVE
GO
-- Users who can log in.
CREATE VIEW dbo.CFG_USERPROFILE_ACTIVE AS
SELECT User_ID AS Code, RTRIM(First_Name) + ' ' + RTRIM(Last_Name) AS Description
FROM dbo.CFG_UserProfile WHERE Active = 1 AND IsVisible = 1
GO
