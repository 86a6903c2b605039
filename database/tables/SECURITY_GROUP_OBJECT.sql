-- What a security group may do: 0 everything, 1 no delete, 2 read only, 3 nothing. Without a row: the group's
-- DefaultAccess.
IF OBJECT_ID('dbo.SECURITY_GROUP_OBJECT', 'U') IS NULL
CREATE TABLE dbo.SECURITY_GROUP_OBJECT (
    GroupKey    int NOT NULL,
    ObjectName  nvarchar(100) NOT NULL,
    AccessLevel tinyint NOT NULL DEFAULT 0,
    CONSTRAINT PK_SECURITY_GROUP_OBJECT PRIMARY KEY (GroupKey, ObjectName),
    CONSTRAINT FK_SECURITY_GROUP_OBJECT_SECURITY_GROUP FOREIGN KEY (GroupKey) REFERENCES dbo.SECURITY_GROUP (GroupKey) ON DELETE CASCADE
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.SECURITY_GROUP_OBJECT TO KORVEL_USER
GO
