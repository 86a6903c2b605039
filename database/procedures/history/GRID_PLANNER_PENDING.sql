IF OBJECT_ID('dbo.GRID_PLANNER_PENDING', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PLANNER_PENDING
GO
-- What a user has to do: that list without its further phone numbers.
CREATE PROCEDURE dbo.GRID_PLANNER_PENDING @sort nvarchar(100) = '3', @user nvarchar(36) = '*', @autoPlanner int = 0,
  @pastDue int = 0, @day datetime = NULL, @today int = 0 AS
EXEC dbo.GRID_PLANNER_PENDING_EXTRA_NUMBERS @sort, @user, @autoPlanner, @pastDue, @day, @today, 0
GO
