IF OBJECT_ID('dbo.JexUM_UPDATE_USER_OWNER', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUM_UPDATE_USER_OWNER
GO
-- Gives a saved match to another user; with an old owner only when it is that user's.
CREATE PROCEDURE dbo.JexUM_UPDATE_USER_OWNER @oldUser nvarchar(36), @newUser nvarchar(36), @match char(8) AS
SET NOCOUNT ON
UPDATE dbo.QuillonSearches SET UserKey = @newUser WHERE QuillonKey = @match AND (@oldUser IS NULL OR UserKey = @oldUser)
GO
