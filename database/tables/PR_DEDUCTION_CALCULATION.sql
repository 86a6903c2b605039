-- Ways to calculate a deduction.
IF OBJECT_ID('dbo.PR_DEDUCTION_CALCULATION', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_CALCULATION (
    CalculationKey nvarchar(30) NOT NULL,
    Description50  nvarchar(50) NULL,
    CONSTRAINT PK_PR_DEDUCTION_CALCULATION PRIMARY KEY (CalculationKey)
)
GO
