-- Values of a company for the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_TAX_GROUP', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_TAX_GROUP (
    PRTaxGroupKey varchar(15) NOT NULL,
    ELEMENTTAG    varchar(100) NOT NULL,
    VALUE         varchar(255) NULL,
    CONSTRAINT PK_PR_GREENSHADES_TAX_GROUP PRIMARY KEY (PRTaxGroupKey, ELEMENTTAG)
)
GO
