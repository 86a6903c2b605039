IF OBJECT_ID('dbo.GRID_EMPLOYEE_PLANNER_DAY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMPLOYEE_PLANNER_DAY
GO
-- The same for one day.
CREATE PROCEDURE dbo.GRID_EMPLOYEE_PLANNER_DAY @sort nvarchar(100) = '1', @employee char(8) = NULL,
  @day datetime = NULL AS
SET NOCOUNT ON
EXEC dbo.GRID_EMPLOYEE_PLANNER @sort, @employee, @day, @day
GO
