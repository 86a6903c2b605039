-- Full-text searches that users have saved.
IF OBJECT_ID('dbo.FennickLibrary', 'U') IS NULL
CREATE TABLE dbo.FennickLibrary (
    LibraryKey        char(8) NOT NULL,
    Description       nvarchar(50) NULL,
    UserID            nvarchar(36) NULL,
    BooleanSearchText nvarchar(2000) NULL,
    PrettySearchText  nvarchar(2000) NULL,
    SearchType        nvarchar(100) NULL,
    FreeTextQuery     tinyint NOT NULL DEFAULT 0,
    AdvancedQuery     tinyint NOT NULL DEFAULT 0,
    CreateDateTime    datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_FennickLibrary PRIMARY KEY (LibraryKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_FennickLibrary_UserID')
CREATE INDEX IX_FennickLibrary_UserID ON dbo.FennickLibrary (UserID)
GO
