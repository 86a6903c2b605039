-- Security groups. DefaultAccess counts for all objects that a group does not name.
IF OBJECT_ID('dbo.SECURITY_GROUP', 'U') IS NULL
CREATE TABLE dbo.SECURITY_GROUP (
    GroupKey      int IDENTITY(1,1) NOT NULL,
    Name          nvarchar(50) NOT NULL,
    Description   nvarchar(255) NULL,
    DefaultAccess tinyint NOT NULL DEFAULT 0,
    CONSTRAINT PK_SECURITY_GROUP PRIMARY KEY (GroupKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_SECURITY_GROUP_Name')
CREATE UNIQUE INDEX IX_SECURITY_GROUP_Name ON dbo.SECURITY_GROUP (Name)
GO
DENY INSERT, UPDATE, DELETE ON dbo.SECURITY_GROUP TO KORVEL_USER
GO
