IF OBJECT_ID('dbo.OwnProfileSettings') IS NOT NULL DROP VIEW dbo.OwnProfileSettings
GO
-- Settings name the programs that a user's screens start: everybody writes only the own ones.
CREATE VIEW dbo.OwnProfileSettings AS
SELECT SettingKey, UserKey, LineData
FROM dbo.UserProfileSettings
WHERE UserKey = dbo.CurrentUserKey()
WITH CHECK OPTION
GO
