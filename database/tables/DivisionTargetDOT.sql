-- Occupations that a division looks for.
IF OBJECT_ID('dbo.DivisionTargetDOT', 'U') IS NULL
CREATE TABLE dbo.DivisionTargetDOT (
    Target_DOT_ID  char(8) NOT NULL,
    Division_ID    char(8) NULL,
    DOT_Code       nvarchar(11) NULL,
    ContactKey     char(8) NULL,
    ContactComment nvarchar(80) NULL,
    Comment        nvarchar(254) NULL,
    CONSTRAINT PK_DivisionTargetDOT PRIMARY KEY (Target_DOT_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionTargetDOT_Division_ID')
CREATE INDEX IX_DivisionTargetDOT_Division_ID ON dbo.DivisionTargetDOT (Division_ID)
GO
