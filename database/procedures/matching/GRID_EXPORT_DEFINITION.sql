IF OBJECT_ID('dbo.GRID_EXPORT_DEFINITION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EXPORT_DEFINITION
GO
-- Forms in which candidates can be exported.
CREATE PROCEDURE dbo.GRID_EXPORT_DEFINITION AS
SET NOCOUNT ON
SELECT FormatText AS Format, FormatCode AS Code, MaxDescriptionLength AS Length, Description, FileExtension AS Extension
FROM dbo.EXPORT_DEFINITION
ORDER BY CASE FormatCode WHEN '000' THEN 1 ELSE 0 END, FormatText
GO
