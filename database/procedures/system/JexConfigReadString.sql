IF OBJECT_ID('dbo.JexConfigReadString', 'P') IS NOT NULL DROP PROCEDURE dbo.JexConfigReadString
GO
-- The value of a configuration key; no row when there is no such key. Secrets are answered to those who may use the
-- service, and to administrators: users' own have keys like "CFG_UserProfile\user\column".
CREATE PROCEDURE dbo.JexConfigReadString @ConfigKey nvarchar(255) AS
SET NOCOUNT ON
IF @ConfigKey LIKE 'CFG_UserProfile\%'
  SELECT Value AS ValueString
  FROM dbo.ServiceSecret
  WHERE ConfigKey = @ConfigKey
    AND (@ConfigKey LIKE 'CFG_UserProfile\' + dbo.LikeText(dbo.CurrentUserKey()) + '\%' OR dbo.IsAdministrator() = 1)
ELSE IF dbo.IsSecretKey(@ConfigKey) = 1
  AND dbo.IsAdministrator() = 0
  AND EXISTS (SELECT * FROM dbo.CFG_UserProfile
    WHERE User_ID = dbo.CurrentUserKey()
      AND (@ConfigKey LIKE 'Employee\BackgroundCheck\%'
          AND IsBackgroundCheckRequestAllowed = 0
          AND IsBackgroundCheckResultsAllowed = 0
        OR @ConfigKey LIKE 'Korvel\JobPosting\%' AND IsWebPublisher = 0
        OR @ConfigKey LIKE 'Korvel\Twitter\%' AND IsTwitterUser = 0))
  SELECT CONVERT(nvarchar(255), '') AS ValueString FROM dbo.JexSysConfig WHERE ConfigKey = @ConfigKey
ELSE
  SELECT ISNULL(S.Value, C.ValueString) AS ValueString
  FROM dbo.JexSysConfig C
  LEFT JOIN dbo.ServiceSecret S ON S.ConfigKey = C.ConfigKey
  WHERE C.ConfigKey = @ConfigKey
GO
