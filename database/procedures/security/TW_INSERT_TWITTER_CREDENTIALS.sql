IF OBJECT_ID('dbo.TW_INSERT_TWITTER_CREDENTIALS', 'P') IS NOT NULL DROP PROCEDURE dbo.TW_INSERT_TWITTER_CREDENTIALS
GO
-- Stores a user's keys of the social network: the own ones; administrators those of all.
CREATE PROCEDURE dbo.TW_INSERT_TWITTER_CREDENTIALS @UserKey nvarchar(36), @AccessToken nvarchar(255),
  @AccessSecret nvarchar(255), @AuthPin nvarchar(50) AS
SET NOCOUNT ON
UPDATE dbo.CFG_UserProfile
SET twitter_access_token = @AccessToken, twitter_access_secret = @AccessSecret, twitter_auth_pin = @AuthPin
WHERE User_ID = @UserKey AND (@UserKey = dbo.CurrentUserKey() OR dbo.IsAdministrator() = 1)
GO
