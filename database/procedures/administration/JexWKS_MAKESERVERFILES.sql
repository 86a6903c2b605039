IF OBJECT_ID('dbo.JexWKS_MAKESERVERFILES', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_MAKESERVERFILES
GO
-- Called when shared settings have changed. Code files are read from the tables themselves: only the stamp that tells
-- workstations to copy them is renewed.
CREATE PROCEDURE dbo.JexWKS_MAKESERVERFILES AS
SET NOCOUNT ON
UPDATE dbo.CFG_Domain SET Admin_Last_Update = CONVERT(nvarchar(19), GETDATE(), 120)
GO
