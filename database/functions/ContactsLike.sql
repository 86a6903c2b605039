IF OBJECT_ID('dbo.ContactsLike') IS NOT NULL DROP FUNCTION dbo.ContactsLike
GO
-- The contacts in whose own or whose customer's name every word of a search text begins a word: "hargrove brightwater".
CREATE FUNCTION dbo.ContactsLike (@search nvarchar(200)) RETURNS TABLE AS RETURN (
SELECT X.Contact_ID
FROM (SELECT W.Word, N.Record_ID AS Contact_ID
  FROM dbo.WordsOf(@search) W
  JOIN dbo.NameWord N ON N.Kind = 'P' AND N.Word >= W.Word AND N.Word < W.Word + N'zzzz'
  UNION
  SELECT W.Word, T.Contact_ID
  FROM dbo.WordsOf(@search) W
  JOIN dbo.NameWord N ON N.Kind = 'C' AND N.Word >= W.Word AND N.Word < W.Word + N'zzzz'
  JOIN dbo.DivisionMaster D ON D.Customer_ID = N.Record_ID
  JOIN dbo.ContactMaster T ON T.Division_ID = D.Division_ID) X
GROUP BY X.Contact_ID
HAVING COUNT(DISTINCT X.Word) = (SELECT COUNT(*) FROM dbo.WordsOf(@search)))
GO
