-- Kinds of discounts on invoice lines.
IF OBJECT_ID('dbo.AR_DISCOUNT_TYPE', 'U') IS NULL
CREATE TABLE dbo.AR_DISCOUNT_TYPE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    Account     int NULL,
    Subaccount  int NULL,
    CONSTRAINT PK_AR_DISCOUNT_TYPE PRIMARY KEY (Code)
)
GO
