-- Values of a state for the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_STATE', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_STATE (
    PRTaxGroupKey varchar(15) NOT NULL,
    StateCode     varchar(4) NOT NULL,
    ELEMENTTAG    varchar(100) NOT NULL,
    VALUE         varchar(255) NULL,
    CONSTRAINT PK_PR_GREENSHADES_STATE PRIMARY KEY (PRTaxGroupKey, StateCode, ELEMENTTAG)
)
GO
