IF OBJECT_ID('dbo.QuillonSearches_Made', 'TR') IS NOT NULL DROP TRIGGER dbo.QuillonSearches_Made
GO
-- The first line of a match's trail.
CREATE TRIGGER dbo.QuillonSearches_Made ON dbo.QuillonSearches FOR INSERT AS
SET NOCOUNT ON
INSERT INTO dbo.QuillonAuditTrail (QuillonKey, Action_Performed, Change_User)
SELECT QuillonKey, 'Created', dbo.CurrentUserKey()
FROM inserted
GO
