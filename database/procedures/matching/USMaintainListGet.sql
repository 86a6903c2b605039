IF OBJECT_ID('dbo.USMaintainListGet', 'P') IS NOT NULL DROP PROCEDURE dbo.USMaintainListGet
GO
-- Prospect lists that the user may see: public ones and the user's own.
CREATE PROCEDURE dbo.USMaintainListGet AS
SET NOCOUNT ON
SELECT ListName, UserOwner, CreateDateTime, CASE WHEN IsPublic = 1 THEN 'Yes' ELSE '' END AS IsPublic, USListKey
FROM dbo.USList
WHERE IsPublic = 1 OR UserOwner = dbo.CurrentUserKey()
ORDER BY ListName
GO
