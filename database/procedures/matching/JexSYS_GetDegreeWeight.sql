IF OBJECT_ID('dbo.JexSYS_GetDegreeWeight', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_GetDegreeWeight
GO
-- The rank of one or two degrees, a row each, in the order given.
CREATE PROCEDURE dbo.JexSYS_GetDegreeWeight @first nvarchar(10), @second nvarchar(10) = '' AS
SET NOCOUNT ON
SELECT ISNULL(D.Degree_Weight, 0) AS Weight
FROM (SELECT 1 AS Place, @first AS Code UNION ALL SELECT 2, @second WHERE @second > '') C
LEFT JOIN dbo.IO_EducationDegree D ON D.Code = C.Code ORDER BY C.Place
GO
