IF OBJECT_ID('dbo.EXPORT_FORMAT_I01', 'P') IS NOT NULL DROP PROCEDURE dbo.EXPORT_FORMAT_I01
GO
-- The people to call of an export, a line each.
CREATE PROCEDURE dbo.EXPORT_FORMAT_I01 @export int AS
SET NOCOUNT ON
SELECT Last_Name, First_Name, dbo.DigitsOnly(Phone) AS Phone, InternetSMTPEmail
FROM dbo.ExportRows
WHERE export_id = @export AND dbo.DigitsOnly(Phone) > ''
ORDER BY MemberKey
GO
