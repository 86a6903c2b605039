IF OBJECT_ID('dbo.JexQuillon_UPDATE_USER_OWNER', 'P') IS NOT NULL DROP PROCEDURE dbo.JexQuillon_UPDATE_USER_OWNER
GO
-- Gives the saved matches of a user, or one of them, to another.
CREATE PROCEDURE dbo.JexQuillon_UPDATE_USER_OWNER @oldUser nvarchar(36), @newUser nvarchar(36), @match char(8) = NULL AS
SET NOCOUNT ON
UPDATE dbo.QuillonSearches SET UserKey = @newUser WHERE UserKey = @oldUser AND (@match IS NULL OR QuillonKey = @match)
GO
