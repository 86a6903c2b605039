-- Reporting account of a deduction in a company. Rows are inserted by position.
IF OBJECT_ID('dbo.PR_DEDUCTION_POSTING', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_POSTING (
    PRTaxGroupKey   nvarchar(15) NOT NULL,
    DeductionKey    nvarchar(20) NOT NULL,
    MAGMEDIAACCOUNT nvarchar(50) NULL,
    CONSTRAINT PK_PR_DEDUCTION_POSTING PRIMARY KEY (PRTaxGroupKey, DeductionKey)
)
GO
