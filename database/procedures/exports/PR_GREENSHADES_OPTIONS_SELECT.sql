IF OBJECT_ID('dbo.PR_GREENSHADES_OPTIONS_SELECT', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_GREENSHADES_OPTIONS_SELECT
GO
-- How the files of an export are named. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.PR_GREENSHADES_OPTIONS_SELECT @code nvarchar(10), @file_extension nvarchar(10) = NULL OUTPUT,
  @description nvarchar(50) = NULL OUTPUT AS
SET NOCOUNT ON
SELECT @file_extension = file_extension, @description = Description FROM dbo.PR_GREENSHADES_OPTION WHERE Code = @code
SELECT @code AS code, @file_extension AS file_extension, @description AS description
GO
