IF OBJECT_ID('dbo.OwnTabs') IS NOT NULL DROP VIEW dbo.OwnTabs
GO
-- The role tabs that a user may write: the personal ones. Those that all share are the administrators'.
CREATE VIEW dbo.OwnTabs AS
SELECT TabKey, SequenceKey, UserKey, LineData
FROM dbo.TABROLES
WHERE UserKey = dbo.CurrentUserKey() OR dbo.IsAdministrator() = 1
WITH CHECK OPTION
GO
