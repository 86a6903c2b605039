IF OBJECT_ID('dbo.JexConfigWriteString', 'P') IS NOT NULL DROP PROCEDURE dbo.JexConfigWriteString
GO
-- Sets a configuration key, which is made when it is missing. Users may set what imports ask them for and what the
-- next paychecks say, administrators all.
CREATE PROCEDURE dbo.JexConfigWriteString @ConfigKey nvarchar(255), @value nvarchar(max) AS
SET NOCOUNT ON
IF @ConfigKey NOT LIKE 'TimeCardManager\IIF\%' AND @ConfigKey <> 'Korvel\Brevane\CheckStubMessage'
  AND dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can change this setting.', 16, 1)
  RETURN
END
UPDATE dbo.JexSysConfig SET ValueString = @value WHERE ConfigKey = @ConfigKey
IF @@ROWCOUNT = 0 INSERT INTO dbo.JexSysConfig (ConfigKey, DataType, ValueString) VALUES (@ConfigKey, 'S', @value)
GO
