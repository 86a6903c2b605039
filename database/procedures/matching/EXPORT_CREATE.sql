IF OBJECT_ID('dbo.EXPORT_CREATE', 'P') IS NOT NULL DROP PROCEDURE dbo.EXPORT_CREATE
GO
-- Opens an export of candidates and answers its number; its members follow.
CREATE PROCEDURE dbo.EXPORT_CREATE @format nvarchar(3), @description nvarchar(128), @match char(8) = '' AS
SET NOCOUNT ON
INSERT INTO dbo.EXPORT_LIST (FormatCode, Description, QuillonKey, CreateUser)
VALUES (@format, @description, NULLIF(@match, ''), dbo.CurrentUserKey())
SELECT CONVERT(int, SCOPE_IDENTITY()) AS export_id
GO
