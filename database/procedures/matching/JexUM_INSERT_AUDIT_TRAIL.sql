IF OBJECT_ID('dbo.JexUM_INSERT_AUDIT_TRAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUM_INSERT_AUDIT_TRAIL
GO
-- Notes what was done with a match, with user and time.
CREATE PROCEDURE dbo.JexUM_INSERT_AUDIT_TRAIL @match char(8), @action nvarchar(255) AS
SET NOCOUNT ON
EXEC dbo.JexQuillon_INSERT_AUDIT_TRAIL @match, @action
GO
