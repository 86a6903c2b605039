-- Saved searches for orders.
IF OBJECT_ID('dbo.OrderSearches', 'U') IS NULL
CREATE TABLE dbo.OrderSearches (
    SearchKey         char(8) NOT NULL,
    SearchDescription nvarchar(50) NULL,
    UserKey           nvarchar(36) NULL,
    Branch_ID         nvarchar(8) NULL,
    CONSTRAINT PK_OrderSearches PRIMARY KEY (SearchKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderSearches_UserKey')
CREATE INDEX IX_OrderSearches_UserKey ON dbo.OrderSearches (UserKey)
GO
