-- Passwords and keys of outside services, by configuration key, those of single users by "CFG_UserProfile\user\column".
-- Read by JexConfigReadString alone. The tables where they are typed keep "(set)": JexSysConfig_Changed.
IF OBJECT_ID('dbo.ServiceSecret', 'U') IS NULL
CREATE TABLE dbo.ServiceSecret (
    ConfigKey nvarchar(255) NOT NULL,
    Value     nvarchar(max) NOT NULL,
    CONSTRAINT PK_ServiceSecret PRIMARY KEY (ConfigKey)
)
GO
DENY SELECT, INSERT, UPDATE, DELETE ON dbo.ServiceSecret TO KORVEL_USER
GO
