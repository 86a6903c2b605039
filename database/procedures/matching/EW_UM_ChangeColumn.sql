IF OBJECT_ID('dbo.EW_UM_ChangeColumn', 'P') IS NOT NULL DROP PROCEDURE dbo.EW_UM_ChangeColumn
GO
-- Fills the three changeable columns of a match: for each candidate the value of the criterion that the column stands
-- for, a code in words. One column alone when its number is given.
CREATE PROCEDURE dbo.EW_UM_ChangeColumn @match char(8), @number int = NULL, @column int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @place int, @table sysname, @type nvarchar(50), @codes sysname, @value nvarchar(300), @query nvarchar(max),
  @order char(8)
SELECT M.Column_Number, K.SearchTable, K.SearchColumn, K.SearchDataType,
  CASE K.SearchDataType
    WHEN 'SKILLCODE' THEN 'IO_Skill'
    WHEN 'CREDENTIALCODE' THEN 'IO_Credential'
    WHEN 'REQUIREMENTCODE' THEN 'IO_AssignmentRequirements'
    WHEN 'INDUSTRYCODE' THEN 'IO_IndustryCode'
    ELSE K.SearchIOTable
  END AS SearchIOTable
INTO #columns
FROM dbo.QuillonColumnMaster M
JOIN (SELECT ColumnKey, SearchTable,
    CASE SearchColumn WHEN 'Degree_Weight' THEN 'Degree' ELSE SearchColumn END AS SearchColumn,
    SearchDataType, SearchIOTable
  FROM dbo.QuillonColumn) K ON K.ColumnKey = M.ColumnKey
WHERE M.QuillonKey = @match
  AND (@number IS NULL OR M.Column_Number = @number)
  AND EXISTS (SELECT * FROM INFORMATION_SCHEMA.COLUMNS C
    WHERE C.TABLE_NAME = K.SearchTable AND C.COLUMN_NAME = K.SearchColumn)
  AND EXISTS (SELECT * FROM INFORMATION_SCHEMA.COLUMNS C
    WHERE C.TABLE_NAME = K.SearchTable AND C.COLUMN_NAME = 'Employee_ID')
IF EXISTS (SELECT * FROM #columns WHERE SearchDataType = 'PERCENTMATCH')
BEGIN
  SELECT @order = OrderKey FROM dbo.QuillonSearches WHERE QuillonKey = @match
  EXEC dbo.Quillon_AVAILABILITY_PERCENT_MATCH @order
END
DELETE dbo.QuillonColumnData WHERE QuillonKey = @match AND Column_Number IN (SELECT Column_Number FROM #columns)
WHILE EXISTS (SELECT * FROM #columns)
BEGIN
  SELECT TOP 1 @place = Column_Number, @table = SearchTable, @type = SearchDataType,
    @value = N'T.' + QUOTENAME(SearchColumn), @codes = SearchIOTable
  FROM #columns
  IF (SELECT COUNT(*) FROM INFORMATION_SCHEMA.COLUMNS
    WHERE TABLE_NAME = @codes AND COLUMN_NAME IN ('Code', 'Description')) < 2 SET @codes = ''
  SET @query = N'INSERT INTO dbo.QuillonColumnData (QuillonKey, Column_Number, Employee_ID, ColumnValue) '
    + N'SELECT D.QuillonKey, @place, D.Employee_ID, MIN('
    + CASE
        WHEN @type = 'DATETIME' THEN N'CONVERT(nvarchar(19), ' + @value + N', 126)'
        WHEN @type = 'YESNO' THEN N'CASE ' + @value + N' WHEN 1 THEN N''Yes'' ELSE N'''' END'
        WHEN @value LIKE '%Phone]' THEN N'dbo.FMTPHONE(' + @value + N')'
        WHEN @codes > '' THEN N'CONVERT(nvarchar(255), ISNULL(C.Description, ' + @value + N'))'
        ELSE N'CONVERT(nvarchar(255), ' + @value + N')'
      END + N') FROM dbo.QuillonDetail D JOIN dbo.' + QUOTENAME(@table) + N' T ON T.Employee_ID = D.Employee_ID'
    + CASE WHEN @codes > '' THEN N' LEFT JOIN dbo.' + QUOTENAME(@codes) + N' C ON C.Code = ' + @value ELSE N'' END
    + N' WHERE D.QuillonKey = @match'
    + CASE @table WHEN 'QuillonDetail' THEN N' AND T.QuillonKey = D.QuillonKey' ELSE N'' END
    + N' GROUP BY D.QuillonKey, D.Employee_ID'
  EXEC sp_executesql @query, N'@match char(8), @place int', @match, @place
  DELETE #columns WHERE Column_Number = @place
END
GO
