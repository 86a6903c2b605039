IF OBJECT_ID('dbo.NamesLike') IS NOT NULL DROP FUNCTION dbo.NamesLike
GO
-- The records of a kind (see NameWord) in whose names every word of a search text begins a word: "jo smi" finds John
-- Smith, Smith-Jones and Zoe Smith-Johnson alike; or which have all of the text as one word: "mc donald". Only words of
-- the same collation are found by the index, and in older agencies on a local server NameWord has that of the database.
-- A sum has none: so + N'' makes any fit.
CREATE FUNCTION dbo.NamesLike (@kind char(1), @search nvarchar(200)) RETURNS TABLE AS RETURN (
SELECT N.Record_ID
FROM dbo.WordsOf(@search) W
JOIN dbo.NameWord N ON N.Kind = @kind AND N.Word BETWEEN W.Word + N'' AND W.Word + N'zzzz'
GROUP BY N.Record_ID
HAVING COUNT(DISTINCT W.Word) = (SELECT COUNT(*) FROM dbo.WordsOf(@search))
UNION
SELECT N.Record_ID
FROM dbo.WordsOf(REPLACE(dbo.PlainName(@search), ' ', '')) W
JOIN dbo.NameWord N ON N.Kind = @kind AND N.Word BETWEEN W.Word + N'' AND W.Word + N'zzzz')
GO
