-- Payment terms of customers.
IF OBJECT_ID('dbo.CodeRMPaymentTerms', 'U') IS NULL
CREATE TABLE dbo.CodeRMPaymentTerms (
    Code            nvarchar(20) NOT NULL,
    Description     nvarchar(60) NULL,
    IsDefault       bit NOT NULL DEFAULT 0,
    DueType         nvarchar(10) NULL,
    DueDays         int NULL DEFAULT 0,
    DiscountType    nvarchar(10) NULL,
    DiscountDays    int NULL DEFAULT 0,
    DiscountCalc    nvarchar(10) NULL,
    DiscountAmount  money NULL DEFAULT 0,
    DiscountPercent decimal(9,4) NULL DEFAULT 0,
    IsPurchases     bit NOT NULL DEFAULT 0,
    IsDiscount      bit NOT NULL DEFAULT 0,
    IsFreight       bit NOT NULL DEFAULT 0,
    IsMisc          bit NOT NULL DEFAULT 0,
    IsTax           bit NOT NULL DEFAULT 0,
    IsJexOnly       bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMPaymentTerms PRIMARY KEY (Code)
)
GO
