IF OBJECT_ID('dbo.JexConfigReadString', 'P') IS NOT NULL DROP PROCEDURE dbo.JexConfigReadString
GO
-- The value of a configuration key, secret or not; no row when there is no such key. Users' own secrets, whose keys are
-- "CFG_UserProfile\user\column", are answered to them and to administrators.
CREATE PROCEDURE dbo.JexConfigReadString @ConfigKey nvarchar(255) AS
SET NOCOUNT ON
IF @ConfigKey LIKE 'CFG_UserProfile\%'
  SELECT Value AS ValueString FROM dbo.ServiceSecret
  WHERE ConfigKey = @ConfigKey
    AND (@ConfigKey LIKE 'CFG_UserProfile\' + dbo.LikeText(dbo.CurrentUserKey()) + '\%' OR dbo.IsAdministrator() = 1)
ELSE
  SELECT ISNULL(S.Value, C.ValueString) AS ValueString
  FROM dbo.JexSysConfig C LEFT JOIN dbo.ServiceSecret S ON S.ConfigKey = C.ConfigKey WHERE C.ConfigKey = @ConfigKey
GO
