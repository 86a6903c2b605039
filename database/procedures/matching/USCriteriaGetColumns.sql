IF OBJECT_ID('dbo.USCriteriaGetColumns', 'P') IS NOT NULL DROP PROCEDURE dbo.USCriteriaGetColumns
GO
-- Criteria of a prospect list.
CREATE PROCEDURE dbo.USCriteriaGetColumns @list int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Description, L.Condition, L.ConditionValue,
  CASE WHEN L.Grouping = 0 THEN 'Required' ELSE 'Group ' + CONVERT(nvarchar(3), L.Grouping) END AS GroupText,
  L.USCriteriaKey, L.Grouping, '' AS Free, L.ConditionValue2
FROM dbo.USListCriteria L
JOIN dbo.USCriteria C ON C.USCriteriaKey = L.USCriteriaKey
WHERE L.USListKey = @list
ORDER BY L.Grouping, C.Description
GO
