IF OBJECT_ID('dbo.NamesLike') IS NOT NULL DROP FUNCTION dbo.NamesLike
GO
-- The records of a kind (see NameWord) in whose names every word of a search text begins a word: "jo smi" finds John
-- Smith, Smith-Jones and Zoe Smith-Johnson alike. Names that are written apart are looked for as one word, too: "mc
-- donald, ron", "mary ann", "de la cruz". Only words of the same collation are found by the index, and in older agencies
-- on a local server NameWord has that of the database. A sum has none: so + N'' makes any fit.
CREATE FUNCTION dbo.NamesLike (@kind char(1), @search nvarchar(200)) RETURNS TABLE AS RETURN (
SELECT DISTINCT N.Record_ID
FROM (SELECT V.Text, W.Word, COUNT(*) OVER (PARTITION BY V.Text) AS Words
  FROM (SELECT REPLACE(REPLACE(' ' + P.Text + ' ', J.Word, LTRIM(J.Word)), K.Word, LTRIM(K.Word)) AS Text
    FROM (SELECT dbo.PlainName(@search) AS Text) P -- one or two words with the word before, the second early
    CROSS APPLY (SELECT ' ' + Word COLLATE DATABASE_DEFAULT + ' ' AS Word FROM dbo.WordsOf(P.Text)) J
    CROSS APPLY (SELECT ' ' + Word COLLATE DATABASE_DEFAULT + ' ' AS Word FROM dbo.WordsOf(LEFT(P.Text, 40))) K
    UNION
    SELECT REPLACE(dbo.PlainName(@search), ' ', '')
    UNION
    SELECT dbo.PlainName(@search)) V
  CROSS APPLY dbo.WordsOf(V.Text) W) S
JOIN dbo.NameWord N ON N.Kind = @kind AND N.Word BETWEEN S.Word + N'' AND S.Word + N'zzzz'
GROUP BY S.Text, N.Record_ID
HAVING COUNT(DISTINCT S.Word) = MAX(S.Words))
GO
