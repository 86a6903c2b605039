-- Folders of a user's favourite reports.
IF OBJECT_ID('dbo.CFG_REPORT_GROUP_FAVORITES', 'U') IS NULL
CREATE TABLE dbo.CFG_REPORT_GROUP_FAVORITES (
    favorite_group_id        int IDENTITY(1,1) NOT NULL,
    parent_favorite_group_id int NULL,
    user_id                  nvarchar(36) NULL,
    Description              nvarchar(100) NULL,
    display_order            int NULL DEFAULT 0,
    IS_EXPANDED              bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CFG_REPORT_GROUP_FAVORITES PRIMARY KEY (favorite_group_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CFG_REPORT_GROUP_FAVORITES_user_id')
CREATE INDEX IX_CFG_REPORT_GROUP_FAVORITES_user_id ON dbo.CFG_REPORT_GROUP_FAVORITES (user_id)
GO
