-- Saved searches for orders.
IF OBJECT_ID('dbo.OrderSearches', 'U') IS NULL
CREATE TABLE dbo.OrderSearches (
    SearchKey         char(8) NOT NULL,
    SearchDescription varchar(50) NULL,
    UserKey           varchar(36) NULL,
    Branch_ID         varchar(8) NULL,
    CONSTRAINT PK_OrderSearches PRIMARY KEY (SearchKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderSearches_UserKey')
CREATE INDEX IX_OrderSearches_UserKey ON dbo.OrderSearches (UserKey)
GO
