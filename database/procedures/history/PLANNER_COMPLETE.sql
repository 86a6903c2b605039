IF OBJECT_ID('dbo.PLANNER_COMPLETE', 'P') IS NOT NULL DROP PROCEDURE dbo.PLANNER_COMPLETE
GO
-- Marks a calendar item as done.
CREATE PROCEDURE dbo.PLANNER_COMPLETE @planner char(8) AS
SET NOCOUNT ON
UPDATE dbo.Planner SET IsCompleted = 1, ModifyDateTime = GETDATE() WHERE PlannerKey = @planner
GO
