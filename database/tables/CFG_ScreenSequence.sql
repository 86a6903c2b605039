-- Every screen: its title, the name of its record locks and its place in the wizard of its context.
IF OBJECT_ID('dbo.CFG_ScreenSequence', 'U') IS NULL
CREATE TABLE dbo.CFG_ScreenSequence (
    ScreenID             nvarchar(4) NOT NULL,
    ContextID            int NULL DEFAULT 0,
    Fixed                tinyint NULL DEFAULT 0,
    Required             tinyint NULL DEFAULT 0,
    Visible              tinyint NULL DEFAULT 1,
    Position             int NULL DEFAULT 0,
    DravikPosition       int NULL DEFAULT 0,
    Repeats              int NULL DEFAULT 0,
    Description          nvarchar(100) NULL,
    FormName             nvarchar(50) NULL,
    DescriptionChangable nvarchar(60) NULL,
    HelpID               nvarchar(20) NULL,
    CONSTRAINT PK_CFG_ScreenSequence PRIMARY KEY (ScreenID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CFG_ScreenSequence_ContextID')
CREATE INDEX IX_CFG_ScreenSequence_ContextID ON dbo.CFG_ScreenSequence (ContextID, Position)
GO
