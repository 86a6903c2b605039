IF OBJECT_ID('dbo.IsSecretKey') IS NOT NULL DROP FUNCTION dbo.IsSecretKey
GO
-- Whether a configuration key holds a password or key of an outside service: its value lies in ServiceSecret.
CREATE FUNCTION dbo.IsSecretKey (@ConfigKey nvarchar(255)) RETURNS int AS
BEGIN
  RETURN
    CASE
      WHEN @ConfigKey LIKE '%Password'
        OR @ConfigKey LIKE '%Secret'
        OR @ConfigKey LIKE '%AuthKey'
        OR @ConfigKey LIKE '%APIKey'
        OR @ConfigKey LIKE '%Token'
        OR @ConfigKey LIKE '%AuthPin' THEN 1
      ELSE 0
    END
END
GO
