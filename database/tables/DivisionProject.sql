-- Projects for which a division will need people.
IF OBJECT_ID('dbo.DivisionProject', 'U') IS NULL
CREATE TABLE dbo.DivisionProject (
    Project_ID     char(8) NOT NULL,
    Division_ID    char(8) NULL,
    ProjectMonth   nvarchar(10) NULL,
    ContactKey     char(8) NULL,
    ContactComment nvarchar(75) NULL,
    Comment        nvarchar(254) NULL,
    CONSTRAINT PK_DivisionProject PRIMARY KEY (Project_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionProject_Division_ID')
CREATE INDEX IX_DivisionProject_Division_ID ON dbo.DivisionProject (Division_ID)
GO
