-- Lines of the settings files of users who work at changing places. Read by position and in order of insertion.
IF OBJECT_ID('dbo.UserProfileSettings', 'U') IS NULL
CREATE TABLE dbo.UserProfileSettings (
    SettingKey int IDENTITY(1,1) NOT NULL,
    UserKey    nvarchar(36) NULL,
    LineData   nvarchar(max) NULL,
    CONSTRAINT PK_UserProfileSettings PRIMARY KEY (SettingKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_UserProfileSettings_UserKey')
CREATE INDEX IX_UserProfileSettings_UserKey ON dbo.UserProfileSettings (UserKey)
GO
