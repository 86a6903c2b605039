-- Unemployment, disability and further rates of each state, by date. Origin: the file of figures, or GIVEN for what
-- PR_TAX_STATE got last.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_USSTATE', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_USSTATE (
    Origin     nvarchar(40) NOT NULL,
    State      nvarchar(4) NOT NULL,
    MFUTARate  decimal(9,5) NOT NULL DEFAULT 0,
    MFUTALimit money NOT NULL DEFAULT 0,
    EFUTARate  decimal(9,5) NOT NULL DEFAULT 0,
    EFUTALimit money NOT NULL DEFAULT 0,
    MSUIRate   decimal(9,5) NOT NULL DEFAULT 0,
    MSUILimit  money NOT NULL DEFAULT 0,
    ESUIRate   decimal(9,5) NOT NULL DEFAULT 0,
    ESUILimit  money NOT NULL DEFAULT 0,
    MSDIRate   decimal(9,5) NOT NULL DEFAULT 0,
    MSDILimit  money NOT NULL DEFAULT 0,
    ESDIRate   decimal(9,5) NOT NULL DEFAULT 0,
    ESDILimit  money NOT NULL DEFAULT 0,
    MSOP1Rate  decimal(9,5) NOT NULL DEFAULT 0,
    MSOP1Limit money NOT NULL DEFAULT 0,
    ESOP1Rate  decimal(9,5) NOT NULL DEFAULT 0,
    ESOP1Limit money NOT NULL DEFAULT 0,
    MSOP2Rate  decimal(9,5) NOT NULL DEFAULT 0,
    MSOP2Limit money NOT NULL DEFAULT 0,
    ESOP2Rate  decimal(9,5) NOT NULL DEFAULT 0,
    ESOP2Limit money NOT NULL DEFAULT 0,
    MSOP3Rate  decimal(9,5) NOT NULL DEFAULT 0,
    MSOP3Limit money NOT NULL DEFAULT 0,
    ESOP3Rate  decimal(9,5) NOT NULL DEFAULT 0,
    ESOP3Limit money NOT NULL DEFAULT 0,
    SOP1Code   nvarchar(8) NULL,
    SOP2Code   nvarchar(8) NULL,
    SOP3Code   nvarchar(8) NULL,
    SOP1Is     nvarchar(50) NULL,
    SOP2Is     nvarchar(50) NULL,
    SOP3Is     nvarchar(50) NULL,
    DateFrom   datetime NULL,
    DateTo     datetime NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_FIGURE_USSTATE_State')
CREATE INDEX IX_PR_TAX_FIGURE_USSTATE_State ON dbo.PR_TAX_FIGURE_USSTATE (State)
GO
