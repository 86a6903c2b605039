IF OBJECT_ID('dbo.JexConfigReadString', 'P') IS NOT NULL DROP PROCEDURE dbo.JexConfigReadString
GO
-- The value of a configuration key; no row when there is no such key.
CREATE PROCEDURE dbo.JexConfigReadString @ConfigKey varchar(255) AS
SET NOCOUNT ON
SELECT ValueString FROM dbo.JexSysConfig WHERE ConfigKey = @ConfigKey
GO
