-- Job titles of contacts.
IF OBJECT_ID('dbo.IO_Title', 'U') IS NULL
CREATE TABLE dbo.IO_Title (
    Literal   nvarchar(50) NOT NULL,
    IsDefault bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Title PRIMARY KEY (Literal)
)
GO
