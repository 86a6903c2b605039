-- Job-board sub-categories; they begin with the code of their category.
IF OBJECT_ID('dbo.CodeDFJobSubCategory', 'U') IS NULL
CREATE TABLE dbo.CodeDFJobSubCategory (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeDFJobSubCategory PRIMARY KEY (Code)
)
GO
