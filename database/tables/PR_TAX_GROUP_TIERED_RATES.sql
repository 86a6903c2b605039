-- Funding fees by volume.
IF OBJECT_ID('dbo.PR_TAX_GROUP_TIERED_RATES', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_GROUP_TIERED_RATES (
    Tier_ID       int IDENTITY(1,1) NOT NULL,
    PRTaxGroupKey nvarchar(15) NULL,
    LowerLimit    money NULL,
    UpperLimit    money NULL,
    Rate          decimal(9,3) NULL,
    NoUpperLimit  bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_TAX_GROUP_TIERED_RATES PRIMARY KEY (Tier_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_GROUP_TIERED_RATES_PRTaxGroupKey')
CREATE INDEX IX_PR_TAX_GROUP_TIERED_RATES_PRTaxGroupKey ON dbo.PR_TAX_GROUP_TIERED_RATES (PRTaxGroupKey)
GO
