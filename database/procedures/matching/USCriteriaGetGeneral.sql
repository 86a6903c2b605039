IF OBJECT_ID('dbo.USCriteriaGetGeneral', 'P') IS NOT NULL DROP PROCEDURE dbo.USCriteriaGetGeneral
GO
-- Name, owner and options of a prospect list.
CREATE PROCEDURE dbo.USCriteriaGetGeneral @list int AS
SET NOCOUNT ON
SELECT ListName, UserOwner, CONVERT(int, IsPublic) AS IsPublic, CONVERT(int, IsExpanded) AS IsExpanded,
  CONVERT(int, IsMerge) AS IsMerge
FROM dbo.USList
WHERE USListKey = @list
GO
