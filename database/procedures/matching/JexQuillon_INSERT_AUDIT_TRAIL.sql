IF OBJECT_ID('dbo.JexQuillon_INSERT_AUDIT_TRAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.JexQuillon_INSERT_AUDIT_TRAIL
GO
-- Notes what was done with a match, with user and time.
CREATE PROCEDURE dbo.JexQuillon_INSERT_AUDIT_TRAIL @match char(8), @action nvarchar(255) AS
SET NOCOUNT ON
INSERT INTO dbo.QuillonAuditTrail (QuillonKey, Action_Performed, Change_User)
VALUES (@match, @action, dbo.CurrentUserKey())
GO
