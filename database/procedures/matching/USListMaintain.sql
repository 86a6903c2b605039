IF OBJECT_ID('dbo.USListMaintain', 'P') IS NOT NULL DROP PROCEDURE dbo.USListMaintain
GO
-- Makes an empty prospect list (NEW), a copy of one (COPY) or deletes one (DELETE). Answers the list's key.
CREATE PROCEDURE dbo.USListMaintain @mode nvarchar(10), @list int = NULL AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @new int
SET @new = @list
BEGIN TRANSACTION
IF @mode = 'NEW' OR @mode = 'COPY'
BEGIN
  INSERT INTO dbo.USList (ListName, IsPublic, IsExpanded, IsMerge, UserOwner)
  SELECT ISNULL(LEFT('Copy of ' + L.ListName, 50), 'New list'), ISNULL(L.IsPublic, 0), ISNULL(L.IsExpanded, 0),
    ISNULL(L.IsMerge, 0), dbo.CurrentUserKey()
  FROM (SELECT 1 AS One) N LEFT JOIN dbo.USList L ON L.USListKey = @list AND @mode = 'COPY'
  SET @new = SCOPE_IDENTITY()
  IF @mode = 'COPY'
    INSERT INTO dbo.USListCriteria (USListKey, USCriteriaKey, Grouping, Condition, ConditionValue, ConditionValue2)
    SELECT @new, USCriteriaKey, Grouping, Condition, ConditionValue, ConditionValue2
    FROM dbo.USListCriteria
    WHERE USListKey = @list
END
IF @mode = 'DELETE'
BEGIN
  DELETE dbo.USListResult WHERE USListKey = @list
  DELETE dbo.USListCriteria WHERE USListKey = @list
  DELETE dbo.USList WHERE USListKey = @list
END
COMMIT TRANSACTION
SELECT @new AS USListKey
GO
