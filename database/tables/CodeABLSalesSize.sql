-- Sizes of companies by sales.
IF OBJECT_ID('dbo.CodeABLSalesSize', 'U') IS NULL
CREATE TABLE dbo.CodeABLSalesSize (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeABLSalesSize PRIMARY KEY (Code)
)
GO
