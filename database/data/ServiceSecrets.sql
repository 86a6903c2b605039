-- Secrets of older databases move to where users can't read them: the triggers of these tables see to it.
UPDATE dbo.JexSysConfig SET ValueString = ValueString WHERE dbo.IsSecretKey(ConfigKey) = 1 AND ValueString > '' AND ValueString <> '(set)'
GO
UPDATE dbo.CFG_UserProfile SET DataFrenzy_Password = DataFrenzy_Password
WHERE DataFrenzy_Password > '' OR TalentWise_AuthKey > '' OR twitter_access_token > '' OR twitter_access_secret > '' OR twitter_auth_pin > ''
GO
