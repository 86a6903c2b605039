-- Payment terms of vendors. Calculation: 1 days after the invoice, 2 a day of the month. Screens read the columns by
-- position.
IF OBJECT_ID('dbo.AP_DISCOUNT_TERMS', 'U') IS NULL
CREATE TABLE dbo.AP_DISCOUNT_TERMS (
    Code             nvarchar(10) NOT NULL,
    Description      nvarchar(50) NULL,
    IsDefault        bit NOT NULL DEFAULT 0,
    Calculation      tinyint NULL DEFAULT 1,
    net_days         int NULL DEFAULT 30,
    net_dom          int NULL DEFAULT 0,
    net_dom_grace    int NULL DEFAULT 0,
    discount_percent decimal(6,3) NULL DEFAULT 0,
    discount_days    int NULL DEFAULT 0,
    CONSTRAINT PK_AP_DISCOUNT_TERMS PRIMARY KEY (Code)
)
GO
