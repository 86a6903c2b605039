IF OBJECT_ID('dbo.DivisionsLike') IS NOT NULL DROP FUNCTION dbo.DivisionsLike
GO
-- The divisions in whose own or whose customer's name every word of a search text begins a word: "beacon downtown".
CREATE FUNCTION dbo.DivisionsLike (@search nvarchar(200)) RETURNS TABLE AS RETURN (
SELECT X.Division_ID
FROM (SELECT W.Word, N.Record_ID AS Division_ID
  FROM dbo.WordsOf(@search) W
  JOIN dbo.NameWord N ON N.Kind = 'D' AND N.Word >= W.Word AND N.Word < W.Word + N'zzzz'
  UNION
  SELECT W.Word, D.Division_ID
  FROM dbo.WordsOf(@search) W
  JOIN dbo.NameWord N ON N.Kind = 'C' AND N.Word >= W.Word AND N.Word < W.Word + N'zzzz'
  JOIN dbo.DivisionMaster D ON D.Customer_ID = N.Record_ID) X
GROUP BY X.Division_ID
HAVING COUNT(DISTINCT X.Word) = (SELECT COUNT(*) FROM dbo.WordsOf(@search)))
GO
