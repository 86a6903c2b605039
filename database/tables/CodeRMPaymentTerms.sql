-- Payment terms of customers.
IF OBJECT_ID('dbo.CodeRMPaymentTerms', 'U') IS NULL
CREATE TABLE dbo.CodeRMPaymentTerms (
    Code            varchar(20) NOT NULL,
    Description     varchar(60) NULL,
    IsDefault       bit NOT NULL DEFAULT 0,
    DueType         varchar(10) NULL,
    DueDays         int NULL DEFAULT 0,
    DiscountType    varchar(10) NULL,
    DiscountDays    int NULL DEFAULT 0,
    DiscountCalc    varchar(10) NULL,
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
