-- Records in use. Rows are inserted by position: exactly these columns, in this order.
IF OBJECT_ID('dbo.CFG_LOCK', 'U') IS NULL
CREATE TABLE dbo.CFG_LOCK (
    Host_ID       nvarchar(10) NULL,
    TABLE_NAME    nvarchar(50) NOT NULL,
    ID            nvarchar(50) NOT NULL,
    Lock_Type     char(1) NOT NULL,
    USER_ID       nvarchar(36) NOT NULL,
    Lock_DateTime datetime NOT NULL,
    Comment       nvarchar(255) NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CFG_LOCK_TABLE_NAME')
CREATE UNIQUE INDEX IX_CFG_LOCK_TABLE_NAME ON dbo.CFG_LOCK (TABLE_NAME, Lock_Type, ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CFG_LOCK_Host_ID')
CREATE INDEX IX_CFG_LOCK_Host_ID ON dbo.CFG_LOCK (Host_ID)
GO
