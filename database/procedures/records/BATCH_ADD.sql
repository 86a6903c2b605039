IF OBJECT_ID('dbo.BATCH_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.BATCH_ADD
GO
-- Opens a batch of a type and answers its key.
CREATE PROCEDURE dbo.BATCH_ADD @Type nvarchar(20), @Comment nvarchar(256) AS
SET NOCOUNT ON
INSERT INTO dbo.Batch (Type, Comment, Status, CreateUser) VALUES (@Type, @Comment, 'O', dbo.CurrentUserKey())
SELECT CONVERT(int, SCOPE_IDENTITY()) AS BatchKey
GO
