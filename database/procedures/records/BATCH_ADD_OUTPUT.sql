IF OBJECT_ID('dbo.BATCH_ADD_OUTPUT', 'P') IS NOT NULL DROP PROCEDURE dbo.BATCH_ADD_OUTPUT
GO
-- A new batch; its key comes through the last parameter.
CREATE PROCEDURE dbo.BATCH_ADD_OUTPUT @company nvarchar(15), @type nvarchar(20), @comment nvarchar(256),
  @batch int OUTPUT AS
SET NOCOUNT ON
INSERT INTO dbo.Batch (Type, Comment, PRTaxGroupKey, CreateUser)
VALUES (@type, @comment, @company, dbo.CurrentUserKey())
SET @batch = SCOPE_IDENTITY()
GO
