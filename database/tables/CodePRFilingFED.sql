-- Filing statuses of the federal tax.
IF OBJECT_ID('dbo.CodePRFilingFED', 'U') IS NULL
CREATE TABLE dbo.CodePRFilingFED (
    Code                        nvarchar(10) NOT NULL,
    Description                 nvarchar(60) NULL,
    W42020_FederalTaxMethodOnly bit NOT NULL DEFAULT 0,
    IsDefault                   bit NOT NULL DEFAULT 0,
    IsJexOnly                   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRFilingFED PRIMARY KEY (Code)
)
GO
