-- Customised captions, colours and rules of fields. LabelGroup NULL is the group DEFAULT; the row PASSWORD guards a
-- group.
SET ANSI_PADDING ON -- or a digest that ends in zeros would lose them, and no password fit it
IF OBJECT_ID('dbo.JexScreenLabels', 'U') IS NULL
CREATE TABLE dbo.JexScreenLabels (
    ScreenName   nvarchar(50) NULL,
    FieldName    nvarchar(50) NULL,
    Caption      nvarchar(62) NULL,
    FontColor    nvarchar(30) NULL,
    Visible      bit NOT NULL DEFAULT 0,
    ReadOnly     bit NOT NULL DEFAULT 0,
    HelpURL      nvarchar(255) NULL,
    LabelGroup   nvarchar(50) NULL,
    Password     varbinary(256) NULL,
    UserRequired bit NOT NULL DEFAULT 0
)
SET ANSI_PADDING OFF
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_JexScreenLabels_LabelGroup')
CREATE INDEX IX_JexScreenLabels_LabelGroup ON dbo.JexScreenLabels (LabelGroup, ScreenName, FieldName)
GO
