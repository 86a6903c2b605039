IF OBJECT_ID('dbo.EXPORT_FORMAT_C05', 'P') IS NOT NULL DROP PROCEDURE dbo.EXPORT_FORMAT_C05
GO
-- The people to call of an export, a line each.
CREATE PROCEDURE dbo.EXPORT_FORMAT_C05 @export int AS
SET NOCOUNT ON
SELECT First_Name, Last_Name, dbo.DigitsOnly(Phone) AS Phone
FROM dbo.ExportRows
WHERE export_id = @export AND dbo.DigitsOnly(Phone) > ''
ORDER BY MemberKey
GO
