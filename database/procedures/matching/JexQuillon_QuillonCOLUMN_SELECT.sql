IF OBJECT_ID('dbo.JexQuillon_QuillonCOLUMN_SELECT', 'P') IS NOT NULL DROP PROCEDURE dbo.JexQuillon_QuillonCOLUMN_SELECT
GO
-- What a match can ask of employees, by category. Occupations are left out where the agency hides them, and shifts where
-- there is no order that could have some.
CREATE PROCEDURE dbo.JexQuillon_QuillonCOLUMN_SELECT @order char(8) = '', @withoutOccupations int = 0 AS
SET NOCOUNT ON
SELECT ColumnKey, Category, Label, SearchColumn, SearchTable, SearchClause, SearchDataType, SearchIOTable, JoinClause,
  Viewable, SortPriority, '' AS Free1, '' AS Free2, '' AS Free3, CONVERT(int, IsBetweenDriven) AS IsBetweenDriven,
  '' AS Free4, CONVERT(int, SecondCriteriaBetweenDriven) AS SecondCriteriaBetweenDriven
FROM dbo.QuillonColumn
WHERE (@withoutOccupations = 0 OR ISNULL(SearchDataType, '') NOT LIKE '%DOTCODE%')
  AND (@order > '' OR ColumnKey NOT IN (265, 266, 281))
ORDER BY Category, SortPriority, Label
GO
