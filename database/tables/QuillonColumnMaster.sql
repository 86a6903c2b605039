-- Further columns of a match: 1, 2 and 3.
IF OBJECT_ID('dbo.QuillonColumnMaster', 'U') IS NULL
CREATE TABLE dbo.QuillonColumnMaster (
    QuillonKey    char(8) NOT NULL,
    Column_Number tinyint NOT NULL,
    ColumnKey     int NULL,
    CONSTRAINT PK_QuillonColumnMaster PRIMARY KEY (QuillonKey, Column_Number)
)
GO
