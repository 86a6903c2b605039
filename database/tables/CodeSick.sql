-- Sick-leave plans. CalcType: P percent of the hours, A amount a check.
IF OBJECT_ID('dbo.CodeSick', 'U') IS NULL
CREATE TABLE dbo.CodeSick (
    Code                  nvarchar(25) NOT NULL,
    Description50         nvarchar(50) NULL,
    IsDefault             bit NOT NULL DEFAULT 0,
    Inactive              bit NOT NULL DEFAULT 0,
    CalcType              char(1) NULL DEFAULT 'P',
    RateAmount            decimal(12,5) NULL DEFAULT 0,
    BalanceMax            decimal(9,2) NULL DEFAULT 0,
    YearlyMax             decimal(9,2) NULL DEFAULT 0,
    IgnoreOT              bit NOT NULL DEFAULT 0,
    IgnoreDT              bit NOT NULL DEFAULT 0,
    RolloverMax           decimal(9,2) NULL DEFAULT 0,
    Program_Days_Trigger  int NULL DEFAULT 0,
    Program_Hours_Trigger int NULL DEFAULT 0,
    Include_In_Incentive  bit NOT NULL DEFAULT 0,
    PayoutPayCode         nvarchar(10) NULL,
    CONSTRAINT PK_CodeSick PRIMARY KEY (Code)
)
GO
