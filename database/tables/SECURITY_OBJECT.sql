-- Screens, commands and reports that can be secured.
IF OBJECT_ID('dbo.SECURITY_OBJECT', 'U') IS NULL
CREATE TABLE dbo.SECURITY_OBJECT (
    ObjectName  nvarchar(100) NOT NULL,
    ObjectType  nvarchar(20) NOT NULL DEFAULT 'Screen',
    Description nvarchar(255) NULL,
    CONSTRAINT PK_SECURITY_OBJECT PRIMARY KEY (ObjectName)
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.SECURITY_OBJECT TO KORVEL_USER
GO
