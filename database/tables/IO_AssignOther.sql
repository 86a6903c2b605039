-- What else came of an offer.
IF OBJECT_ID('dbo.IO_AssignOther', 'U') IS NULL
CREATE TABLE dbo.IO_AssignOther (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_AssignOther PRIMARY KEY (Code)
)
GO
