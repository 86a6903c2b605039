IF OBJECT_ID('dbo.GRID_LOOKUP_ASSIGNMENT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ASSIGNMENT
GO
-- Open assignments: those of a user's orders, of a branch or all; on request only those past their estimated end.
CREATE PROCEDURE dbo.GRID_LOOKUP_ASSIGNMENT @sort nvarchar(100) = '1', @user nvarchar(36) = NULL,
  @branch nvarchar(8) = NULL, @expired int = 0, @soft int = 1, @hard int = 1, @profitCenter nvarchar(8) = '' AS
EXEC dbo.GRID_LOOKUP_ASSIGNMENT_COMMISSION_PLAN @sort, @user, @branch, @expired, @soft, @hard, @profitCenter, 0
GO
