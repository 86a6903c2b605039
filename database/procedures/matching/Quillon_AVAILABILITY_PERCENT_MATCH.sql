IF OBJECT_ID('dbo.Quillon_AVAILABILITY_PERCENT_MATCH', 'P') IS NOT NULL
  DROP PROCEDURE dbo.Quillon_AVAILABILITY_PERCENT_MATCH
GO
-- Notes for the candidates of an order's match how much of its shifts (@mode = 1), or of those that the match asks for
-- (0: nothing if it asks for none), they have free.
CREATE PROCEDURE dbo.Quillon_AVAILABILITY_PERCENT_MATCH @order char(8), @mode int = 1 AS
SET NOCOUNT ON
DECLARE @match char(8), @column int
SELECT @match = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @order AND @order > ''
SELECT TOP 1 @column = Column_ID
FROM dbo.QuillonCriteriaAdvance
WHERE QuillonKey = @match AND Column_ID IN (265, 266, 281)
ORDER BY Sequence DESC
IF @mode = 1 SET @column = 266
IF @column IS NULL RETURN
UPDATE D SET PercentMatch = ISNULL(F.PercentMatch, 0)
FROM dbo.QuillonDetail D
LEFT JOIN dbo.ScheduleFit(@order, CASE @column WHEN 266 THEN 0 ELSE 1 END) F ON F.Employee_ID = D.Employee_ID
WHERE D.QuillonKey = @match
GO
