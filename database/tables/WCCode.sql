-- Workers' compensation codes.
IF OBJECT_ID('dbo.WCCode', 'U') IS NULL
CREATE TABLE dbo.WCCode (
    WCCode                nvarchar(10) NOT NULL,
    Description50         nvarchar(50) NULL,
    CalculationState      nvarchar(4) NULL,
    IsVisible             bit NOT NULL DEFAULT 1,
    wc_expense_account    int NULL,
    wc_expense_subaccount nvarchar(30) NULL,
    wc_payable_account    int NULL,
    wc_payable_subaccount nvarchar(30) NULL,
    CONSTRAINT PK_WCCode PRIMARY KEY (WCCode)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WCCode_CalculationState')
CREATE INDEX IX_WCCode_CalculationState ON dbo.WCCode (CalculationState)
GO
