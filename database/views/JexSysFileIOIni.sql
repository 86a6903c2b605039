IF OBJECT_ID('dbo.JexSysFileIOIni', 'V') IS NOT NULL DROP VIEW dbo.JexSysFileIOIni
GO
-- The code file of a workstation, line by line: a section for each list, its default first, then every code as
-- "code=00001 description"; 00000 marks a code that is no longer offered.
CREATE VIEW dbo.JexSysFileIOIni AS
SELECT Position * 100000 AS LineNumber, '[' + UPPER(ListName) + ']' AS Code, '' AS Description
FROM dbo.CFG_CodeList
UNION ALL
SELECT MIN(L.Position) * 100000 + 1, 'DEFAULT=' + MIN(C.Code) + '=00001', MIN(C.Description)
FROM dbo.CFG_CodeList L
JOIN dbo.CodeLists C ON C.ListName = L.ListName
WHERE C.IsDefault = 1 AND C.IsOffered = 1
GROUP BY L.ListName
UNION ALL
SELECT L.Position * 100000 + 1
    + ROW_NUMBER() OVER (PARTITION BY L.ListName
      ORDER BY CASE WHEN L.IsTree = 1 THEN C.Code ELSE C.Description END, C.Code),
  C.Code + CASE WHEN C.IsOffered = 1 THEN '=00001' ELSE '=00000' END,
  C.Description
FROM dbo.CFG_CodeList L
JOIN dbo.CodeLists C ON C.ListName = L.ListName
GO
