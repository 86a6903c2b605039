-- Job-board categories.
IF OBJECT_ID('dbo.CodeDFJobCategory', 'U') IS NULL
CREATE TABLE dbo.CodeDFJobCategory (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeDFJobCategory PRIMARY KEY (Code)
)
GO
