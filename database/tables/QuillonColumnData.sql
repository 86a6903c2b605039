-- Values of the further columns of a match.
IF OBJECT_ID('dbo.QuillonColumnData', 'U') IS NULL
CREATE TABLE dbo.QuillonColumnData (
    QuillonKey    char(8) NOT NULL,
    Column_Number tinyint NOT NULL,
    Employee_ID   char(8) NOT NULL,
    ColumnValue   nvarchar(255) NULL,
    CONSTRAINT PK_QuillonColumnData PRIMARY KEY (QuillonKey, Column_Number, Employee_ID)
)
GO
