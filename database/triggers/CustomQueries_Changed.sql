IF OBJECT_ID('dbo.CustomQueries_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CustomQueries_Changed
GO
-- Others run these statements with their own rights, so only administrators write them.
CREATE TRIGGER dbo.CustomQueries_Changed ON dbo.CustomQueries FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF dbo.IsAdministrator() = 1 RETURN
RAISERROR ('Only administrators can do this.', 16, 1)
ROLLBACK TRANSACTION
GO
