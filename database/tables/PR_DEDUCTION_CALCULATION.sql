-- Ways to calculate a deduction.
IF OBJECT_ID('dbo.PR_DEDUCTION_CALCULATION', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_CALCULATION (
    CalculationKey varchar(30) NOT NULL,
    Description50  varchar(50) NULL,
    CONSTRAINT PK_PR_DEDUCTION_CALCULATION PRIMARY KEY (CalculationKey)
)
GO
