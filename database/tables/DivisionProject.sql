-- Projects for which a division will need people.
IF OBJECT_ID('dbo.DivisionProject', 'U') IS NULL
CREATE TABLE dbo.DivisionProject (
    Project_ID     char(8) NOT NULL,
    Division_ID    char(8) NULL,
    ProjectMonth   varchar(10) NULL,
    ContactKey     char(8) NULL,
    ContactComment varchar(75) NULL,
    Comment        varchar(254) NULL,
    CONSTRAINT PK_DivisionProject PRIMARY KEY (Project_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionProject_Division_ID')
CREATE INDEX IX_DivisionProject_Division_ID ON dbo.DivisionProject (Division_ID)
GO
