-- The last full-text searches of each user.
IF OBJECT_ID('dbo.FennickRecentSearches', 'U') IS NULL
CREATE TABLE dbo.FennickRecentSearches (
    SearchKey         char(8) NOT NULL,
    LibraryKey        char(8) NULL,
    UserID            nvarchar(36) NULL,
    PrettySearchText  nvarchar(2000) NULL,
    BooleanSearchText nvarchar(2000) NULL,
    SearchType        nvarchar(100) NULL,
    FreeTextQuery     tinyint NOT NULL DEFAULT 0,
    AdvancedQuery     tinyint NOT NULL DEFAULT 0,
    SearchDateTime    datetime NOT NULL DEFAULT GETDATE(),
    FoundCount        int NULL,
    CONSTRAINT PK_FennickRecentSearches PRIMARY KEY (SearchKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_FennickRecentSearches_UserID')
CREATE INDEX IX_FennickRecentSearches_UserID ON dbo.FennickRecentSearches (UserID, SearchDateTime)
GO
