IF OBJECT_ID('dbo.TW_UPDATE_TWITTER_CREDENTIALS', 'P') IS NOT NULL DROP PROCEDURE dbo.TW_UPDATE_TWITTER_CREDENTIALS
GO
-- Changes a user's keys of the social network; with the user alone it clears them.
CREATE PROCEDURE dbo.TW_UPDATE_TWITTER_CREDENTIALS @UserKey nvarchar(36), @AccessToken nvarchar(255) = NULL,
  @AccessSecret nvarchar(255) = NULL, @AuthPin nvarchar(50) = NULL AS
SET NOCOUNT ON
UPDATE dbo.CFG_UserProfile
SET twitter_access_token = @AccessToken, twitter_access_secret = @AccessSecret, twitter_auth_pin = @AuthPin
WHERE User_ID = @UserKey AND (@UserKey = dbo.CurrentUserKey() OR dbo.IsAdministrator() = 1)
GO
