-- Words by which names and addresses are found in a resume. Rows are inserted by position.
IF OBJECT_ID('dbo.ResumeLex', 'U') IS NULL
CREATE TABLE dbo.ResumeLex (
    Key_ID int IDENTITY(1,1) NOT NULL,
    Type   nvarchar(2) NOT NULL,
    Value  nvarchar(50) NOT NULL,
    Source nvarchar(20) NULL DEFAULT 'System',
    CONSTRAINT PK_ResumeLex PRIMARY KEY (Key_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ResumeLex_Type')
CREATE INDEX IX_ResumeLex_Type ON dbo.ResumeLex (Type, Value)
GO
