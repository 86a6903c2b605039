IF OBJECT_ID('dbo.QuillonAssignResponse', 'P') IS NOT NULL DROP PROCEDURE dbo.QuillonAssignResponse
GO
-- Keeps an employee's answer to a temporary order's offer: 1 accepted, 2 considering, 3 declined, 4 other. The time is
-- that of the answer, or the start of the assignment that was accepted.
CREATE PROCEDURE dbo.QuillonAssignResponse @order char(8), @employee char(8), @result int, @start datetime,
  @reason nvarchar(255) = '', @comment nvarchar(max) = '' AS
SET NOCOUNT, XACT_ABORT ON
IF @result = 1 SET @start = GETDATE()
BEGIN TRANSACTION
EXEC dbo.Quillon_KEEP_RESPONSE @order, @employee, 'AO', @result, @start, @reason, @comment
COMMIT
GO
