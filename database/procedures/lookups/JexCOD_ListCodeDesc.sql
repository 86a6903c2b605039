IF OBJECT_ID('dbo.JexCOD_ListCodeDesc', 'P') IS NOT NULL DROP PROCEDURE dbo.JexCOD_ListCodeDesc
GO
-- Codes and descriptions of a code list, whatever its columns are called.
CREATE PROCEDURE dbo.JexCOD_ListCodeDesc @list nvarchar(50) AS
SET NOCOUNT ON
SELECT Code, Description FROM dbo.CodeLists WHERE ListName = @list AND IsOffered = 1 ORDER BY Description, Code
GO
