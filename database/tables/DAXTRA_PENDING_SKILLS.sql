-- Skills of a resume that is being imported.
IF OBJECT_ID('dbo.DAXTRA_PENDING_SKILLS', 'U') IS NULL
CREATE TABLE dbo.DAXTRA_PENDING_SKILLS (
    PendingKey       int IDENTITY(1,1) NOT NULL,
    session_guid     nvarchar(38) NOT NULL,
    daxtra_code      nvarchar(128) NULL,
    create_timestamp datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_DAXTRA_PENDING_SKILLS PRIMARY KEY (PendingKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DAXTRA_PENDING_SKILLS_session_guid')
CREATE INDEX IX_DAXTRA_PENDING_SKILLS_session_guid ON dbo.DAXTRA_PENDING_SKILLS (session_guid)
GO
