IF OBJECT_ID('dbo.GRID_OrderAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_OrderAssignment
GO
-- Assignments of an order, open ones first. Selected is ticked on the screen.
CREATE PROCEDURE dbo.GRID_OrderAssignment @sort nvarchar(100) = '1 DESC,2', @order char(8) = NULL AS
EXEC dbo.GRID_OrderAssignment_CommissionPlan @sort, @order, 0
GO
