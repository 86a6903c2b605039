IF OBJECT_ID('dbo.JexWKS_CLIENT_LOGON', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_CLIENT_LOGON
GO
-- Called at every login. Answers the product, the version of the database, and 1 when code lists or templates were
-- changed since the workstation last copied them.
CREATE PROCEDURE dbo.JexWKS_CLIENT_LOGON @Product nvarchar(20), @Build nvarchar(20), @LastSynchronised nvarchar(50) AS
SET NOCOUNT ON
DECLARE @changed nvarchar(50), @isDue int
BEGIN TRY
  EXEC dbo.DAY_FIGURES
END TRY
BEGIN CATCH -- it begins anew within the hour, and keeps nobody out
END CATCH
SELECT @changed = RTRIM(Admin_Last_Update) FROM dbo.CFG_Domain WHERE Domain_ID = 'DOMAIN'
SET @isDue = 1
IF ISNULL(@changed, '') = ISNULL(RTRIM(@LastSynchronised), '')
  SET @isDue = 0
ELSE IF ISNULL(@changed, '') = '' -- nothing was changed yet
  SET @isDue = 0
ELSE IF ISDATE(@changed) = 1 AND ISDATE(@LastSynchronised) = 1
  IF CONVERT(datetime, @LastSynchronised) >= CONVERT(datetime, @changed) SET @isDue = 0
SELECT @Product AS Product, BuildVersionSQL AS DatabaseVersion, @isDue AS IsSynchronisationDue
FROM dbo.CFG_CONFIGURATION
GO
