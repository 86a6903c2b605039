-- How each tax is calculated, by date. Origin: the file of figures, or GIVEN for what PR_DEDUCTION got last.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_STEPS', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_STEPS (
    Origin             nvarchar(40) NOT NULL,
    DeductionKey       nvarchar(20) NOT NULL,
    Description50      nvarchar(50) NULL,
    State              nvarchar(4) NULL, -- of a local tax
    IsActive           bit NOT NULL DEFAULT 1,
    Step01             nvarchar(30) NULL,
    Step02             nvarchar(30) NULL,
    Step03             nvarchar(30) NULL,
    Step04             nvarchar(30) NULL,
    Step05             nvarchar(30) NULL,
    Step06             nvarchar(30) NULL,
    Step07             nvarchar(30) NULL,
    Step08             nvarchar(30) NULL,
    Step09             nvarchar(30) NULL,
    Step10             nvarchar(30) NULL,
    TaxesSavings       bit NOT NULL DEFAULT 0,
    TaxesBenefits      bit NOT NULL DEFAULT 0,
    TaxesHealthSavings bit NOT NULL DEFAULT 0,
    DateFrom           datetime NULL,
    DateTo             datetime NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_FIGURE_STEPS_DeductionKey')
CREATE INDEX IX_PR_TAX_FIGURE_STEPS_DeductionKey ON dbo.PR_TAX_FIGURE_STEPS (DeductionKey)
GO
