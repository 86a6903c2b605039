-- How payroll costs are spread.
IF OBJECT_ID('dbo.CodePRCostMethod', 'U') IS NULL
CREATE TABLE dbo.CodePRCostMethod (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRCostMethod PRIMARY KEY (Code)
)
GO
