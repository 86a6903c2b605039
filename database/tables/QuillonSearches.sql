-- Matches: searches for candidates, mostly for an order.
IF OBJECT_ID('dbo.QuillonSearches', 'U') IS NULL
CREATE TABLE dbo.QuillonSearches (
    QuillonKey         char(8) NOT NULL,
    QuillonDescription nvarchar(60) NULL,
    OrderKey           char(8) NULL,
    UserKey            nvarchar(36) NULL,
    Branch_ID          nvarchar(8) NULL,
    CreateDateTime     datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_QuillonSearches PRIMARY KEY (QuillonKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_QuillonSearches_OrderKey')
CREATE INDEX IX_QuillonSearches_OrderKey ON dbo.QuillonSearches (OrderKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_QuillonSearches_UserKey')
CREATE INDEX IX_QuillonSearches_UserKey ON dbo.QuillonSearches (UserKey)
GO
