-- Values of a state for the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_STATE', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_STATE (
    PRTaxGroupKey nvarchar(15) NOT NULL,
    StateCode     nvarchar(4) NOT NULL,
    ELEMENTTAG    nvarchar(100) NOT NULL,
    VALUE         nvarchar(255) NULL,
    CONSTRAINT PK_PR_GREENSHADES_STATE PRIMARY KEY (PRTaxGroupKey, StateCode, ELEMENTTAG)
)
GO
