-- Which calculations a class of deductions allows. Method: A amount, P percent, X tax table.
IF OBJECT_ID('dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION (
    Classification nvarchar(10) NOT NULL,
    CalculationKey nvarchar(30) NOT NULL,
    Method         char(1) NULL,
    CaptionLevel   nvarchar(50) NULL,
    CaptionLimit   nvarchar(50) NULL,
    IsPretax       tinyint NULL DEFAULT 0,
    CONSTRAINT PK_PR_DEDUCTION_CLASSIFICATION_CALCULATION PRIMARY KEY (Classification, CalculationKey)
)
GO
