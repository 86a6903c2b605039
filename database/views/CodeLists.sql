IF OBJECT_ID('dbo.CodeLists', 'V') IS NOT NULL DROP VIEW dbo.CodeLists
GO
-- Every code list in one: name of the list, code, description, whether it is the default and whether it is offered.
-- Each table with a Code and a Description is one.
DECLARE @lists nvarchar(max)
SET @lists = dbo.Joined((SELECT N' UNION ALL SELECT ''' + T.name
    + N''', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), '
    + CASE WHEN COL_LENGTH('dbo.' + T.name, 'IsDefault') IS NULL THEN N'0' ELSE N'CONVERT(int, IsDefault)' END + N', '
    + CASE WHEN COL_LENGTH('dbo.' + T.name, 'IsVisible') IS NULL THEN N'1' ELSE N'CONVERT(int, IsVisible)' END
    + N' FROM dbo.' + T.name
  FROM sys.tables T
  WHERE COL_LENGTH('dbo.' + T.name, 'Code') IS NOT NULL AND COL_LENGTH('dbo.' + T.name, 'Description') IS NOT NULL
  ORDER BY T.name FOR XML PATH('')))
EXEC (N'CREATE VIEW dbo.CodeLists AS
SELECT ListName, Code, Description, IsDefault, IsOffered FROM dbo.OtherCodeLists'
  + @lists)
GO
