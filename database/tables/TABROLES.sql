-- Lines of the role tabs. UserKey is filled for personal tabs only.
IF OBJECT_ID('dbo.TABROLES', 'U') IS NULL
CREATE TABLE dbo.TABROLES (
    TabKey      int IDENTITY(1,1) NOT NULL,
    SequenceKey int NULL,
    UserKey     nvarchar(36) NULL,
    LineData    nvarchar(1000) NULL,
    CONSTRAINT PK_TABROLES PRIMARY KEY (TabKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_TABROLES_UserKey')
CREATE INDEX IX_TABROLES_UserKey ON dbo.TABROLES (UserKey, SequenceKey)
GO
