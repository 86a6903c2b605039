IF OBJECT_ID('dbo.CurrentUserKey') IS NOT NULL DROP FUNCTION dbo.CurrentUserKey
GO
-- The user behind this connection: the login without its domain, in capitals, as users are stored in history.
CREATE FUNCTION dbo.CurrentUserKey () RETURNS nvarchar(36) AS
BEGIN
  RETURN UPPER(SUBSTRING(SYSTEM_USER, CHARINDEX('\', SYSTEM_USER) + 1, 36))
END
GO
