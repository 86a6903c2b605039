-- Values of a company for the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_TAX_GROUP', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_TAX_GROUP (
    PRTaxGroupKey nvarchar(15) NOT NULL,
    ELEMENTTAG    nvarchar(100) NOT NULL,
    VALUE         nvarchar(255) NULL,
    CONSTRAINT PK_PR_GREENSHADES_TAX_GROUP PRIMARY KEY (PRTaxGroupKey, ELEMENTTAG)
)
GO
