IF OBJECT_ID('dbo.EW_ADMIN_Update', 'P') IS NOT NULL DROP PROCEDURE dbo.EW_ADMIN_Update
GO
-- Called at the end of administration: workstations copy the settings at their next login.
CREATE PROCEDURE dbo.EW_ADMIN_Update @what nvarchar(20) = 'ALL' AS
SET NOCOUNT ON
EXEC dbo.JexWKS_MAKESERVERFILES
GO
