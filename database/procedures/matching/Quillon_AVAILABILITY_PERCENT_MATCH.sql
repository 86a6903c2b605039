IF OBJECT_ID('dbo.Quillon_AVAILABILITY_PERCENT_MATCH', 'P') IS NOT NULL
  DROP PROCEDURE dbo.Quillon_AVAILABILITY_PERCENT_MATCH
GO
-- Notes for the candidates of an order's matches how much of its shifts they have free.
CREATE PROCEDURE dbo.Quillon_AVAILABILITY_PERCENT_MATCH @order char(8), @mode int = 1 AS
SET NOCOUNT ON
UPDATE D SET PercentMatch = ISNULL(F.PercentMatch, 0)
FROM dbo.QuillonSearches S
JOIN dbo.QuillonDetail D ON D.QuillonKey = S.QuillonKey
LEFT JOIN dbo.ScheduleFit(@order, 0) F ON F.Employee_ID = D.Employee_ID
WHERE S.OrderKey = @order AND @order > ''
GO
