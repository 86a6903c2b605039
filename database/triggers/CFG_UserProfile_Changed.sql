IF OBJECT_ID('dbo.CFG_UserProfile_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CFG_UserProfile_Changed
GO
-- A user's passwords and keys at outside services lie where others can't read them.
CREATE TRIGGER dbo.CFG_UserProfile_Changed ON dbo.CFG_UserProfile FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT (UPDATE(DataFrenzy_Password)
  OR UPDATE(TalentWise_AuthKey)
  OR UPDATE(twitter_access_token)
  OR UPDATE(twitter_access_secret)
  OR UPDATE(twitter_auth_pin))
  RETURN
SELECT 'CFG_UserProfile\' + RTRIM(I.User_ID) + '\' + V.Name AS ConfigKey, V.Value INTO #typed
FROM inserted I CROSS APPLY (VALUES ('DataFrenzy_Password', I.DataFrenzy_Password),
             ('TalentWise_AuthKey', I.TalentWise_AuthKey),
             ('twitter_access_token', I.twitter_access_token),
             ('twitter_access_secret', I.twitter_access_secret),
             ('twitter_auth_pin', I.twitter_auth_pin)) V (Name, Value)
WHERE ISNULL(V.Value, '') <> '(set)'
DELETE S FROM dbo.ServiceSecret S JOIN #typed T ON T.ConfigKey = S.ConfigKey
INSERT INTO dbo.ServiceSecret (ConfigKey, Value) SELECT ConfigKey, Value FROM #typed WHERE Value > ''
IF @@ROWCOUNT = 0 RETURN
UPDATE U
SET DataFrenzy_Password = CASE WHEN U.DataFrenzy_Password > '' THEN '(set)' END,
  TalentWise_AuthKey = CASE WHEN U.TalentWise_AuthKey > '' THEN '(set)' END,
  twitter_access_token = CASE WHEN U.twitter_access_token > '' THEN '(set)' END,
  twitter_access_secret = CASE WHEN U.twitter_access_secret > '' THEN '(set)' END,
  twitter_auth_pin = CASE WHEN U.twitter_auth_pin > '' THEN '(set)' END
FROM dbo.CFG_UserProfile U
JOIN inserted I ON I.User_ID = U.User_ID
GO
