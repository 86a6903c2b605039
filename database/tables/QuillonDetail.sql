-- Candidates of a match.
IF OBJECT_ID('dbo.QuillonDetail', 'U') IS NULL
CREATE TABLE dbo.QuillonDetail (
    QuillonKey     char(8) NOT NULL,
    Employee_ID    char(8) NOT NULL,
    PercentMatch   int NULL,
    HoursAvailable decimal(9,2) NULL,
    CONSTRAINT PK_QuillonDetail PRIMARY KEY (QuillonKey, Employee_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_QuillonDetail_Employee_ID')
CREATE INDEX IX_QuillonDetail_Employee_ID ON dbo.QuillonDetail (Employee_ID)
GO
