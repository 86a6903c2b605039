-- Full-text searches that users have saved.
IF OBJECT_ID('dbo.FennickLibrary', 'U') IS NULL
CREATE TABLE dbo.FennickLibrary (
    LibraryKey        char(8) NOT NULL,
    Description       varchar(50) NULL,
    UserID            varchar(36) NULL,
    BooleanSearchText varchar(2000) NULL,
    PrettySearchText  varchar(2000) NULL,
    SearchType        varchar(100) NULL,
    FreeTextQuery     tinyint NOT NULL DEFAULT 0,
    AdvancedQuery     tinyint NOT NULL DEFAULT 0,
    CreateDateTime    datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_FennickLibrary PRIMARY KEY (LibraryKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_FennickLibrary_UserID')
CREATE INDEX IX_FennickLibrary_UserID ON dbo.FennickLibrary (UserID)
GO
