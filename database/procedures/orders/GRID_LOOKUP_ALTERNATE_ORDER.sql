IF OBJECT_ID('dbo.GRID_LOOKUP_ALTERNATE_ORDER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ALTERNATE_ORDER
GO
-- The order lookup for agencies that prefer its second layout.
CREATE PROCEDURE dbo.GRID_LOOKUP_ALTERNATE_ORDER @sort nvarchar(100) = '1', @user nvarchar(36) = NULL,
  @branch nvarchar(8) = NULL, @active int = 1, @unfilled int = 1, @inquiry int = 1, @profitCenter nvarchar(8) = '',
  @orderType int = 1, @open int = NULL,
  @notPosted int = 1, @submitted int = 1, @posted int = 1, @removed int = 1, @expired int = 1 AS
SET NOCOUNT ON
EXEC dbo.GRID_LOOKUP_ORDER @sort, @user, @branch, @active, @unfilled, @inquiry, @profitCenter, @orderType, @open,
  @notPosted, @submitted, @posted, @removed, @expired
GO
