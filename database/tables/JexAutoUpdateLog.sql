-- What workstations reported about their updates.
IF OBJECT_ID('dbo.JexAutoUpdateLog', 'U') IS NULL
CREATE TABLE dbo.JexAutoUpdateLog (
    LogKey       int IDENTITY(1,1) NOT NULL,
    ComputerName nvarchar(128) NOT NULL,
    Message      nvarchar(1000) NULL,
    LogDateTime  datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_JexAutoUpdateLog PRIMARY KEY (LogKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_JexAutoUpdateLog_ComputerName')
CREATE INDEX IX_JexAutoUpdateLog_ComputerName ON dbo.JexAutoUpdateLog (ComputerName, LogDateTime)
GO
