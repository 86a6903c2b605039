-- How billing costs are spread.
IF OBJECT_ID('dbo.CodeRMCostMethod', 'U') IS NULL
CREATE TABLE dbo.CodeRMCostMethod (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMCostMethod PRIMARY KEY (Code)
)
GO
