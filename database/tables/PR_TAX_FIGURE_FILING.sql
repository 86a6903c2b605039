-- Filing statuses of each tax with their amounts, by date. Origin: the file of figures, or GIVEN for what
-- PR_DEDUCTION_FILING got last.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_FILING', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_FILING (
    Origin                  nvarchar(40) NOT NULL,
    DeductionKey            nvarchar(20) NOT NULL,
    Filing                  nvarchar(10) NOT NULL,
    Description50           nvarchar(50) NULL,
    PEAmount                money NOT NULL DEFAULT 0,
    DEAmount                money NOT NULL DEFAULT 0,
    LIAmount                money NOT NULL DEFAULT 0,
    EAAmount                money NOT NULL DEFAULT 0,
    FlagIsExemptSelf        char(1) NOT NULL DEFAULT '0',
    FlagIsExemptOver65      char(1) NOT NULL DEFAULT '0',
    FlagIsExemptBlind       char(1) NOT NULL DEFAULT '0',
    FlagIsExemptSpouse      char(1) NOT NULL DEFAULT '0',
    FlagIsExemptSpouse65    char(1) NOT NULL DEFAULT '0',
    FlagIsExemptBlindSpouse char(1) NOT NULL DEFAULT '0',
    FlagIsExemptSpecial     char(1) NOT NULL DEFAULT '0',
    FlagDependents          char(1) NOT NULL DEFAULT '0',
    FlagAdditionalAllowance char(1) NOT NULL DEFAULT '0',
    FlagEstimatedAllowance  char(1) NOT NULL DEFAULT '0',
    SDPercent               decimal(9,5) NOT NULL DEFAULT 0,
    SDAmount                money NOT NULL DEFAULT 0,
    SDMaximum               money NOT NULL DEFAULT 0,
    FITPercent              decimal(9,5) NOT NULL DEFAULT 0,
    FITMaximum              money NOT NULL DEFAULT 0,
    TAXPercent              decimal(9,5) NOT NULL DEFAULT 0,
    MaximumYTD              money NOT NULL DEFAULT 0,
    WageLimitYTD            money NOT NULL DEFAULT 0,
    MagMedia01              nvarchar(6) NULL,
    FICAMaximum             money NOT NULL DEFAULT 0,
    SDMinimum               money NOT NULL DEFAULT 0,
    DEDPercent              decimal(9,5) NOT NULL DEFAULT 0,
    DateFrom                datetime NULL,
    DateTo                  datetime NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_FIGURE_FILING_DeductionKey')
CREATE INDEX IX_PR_TAX_FIGURE_FILING_DeductionKey ON dbo.PR_TAX_FIGURE_FILING (DeductionKey, Filing)
GO
