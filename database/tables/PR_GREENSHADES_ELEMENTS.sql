-- Elements of the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_ELEMENTS', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_ELEMENTS (
    ELEMENTTAG  nvarchar(100) NOT NULL,
    ENTRYTYPE   nvarchar(20) NULL,
    DATATYPE    nvarchar(20) NULL,
    ORDERING    int NULL,
    Context     nvarchar(20) NOT NULL DEFAULT 'TAXGROUP',
    Description nvarchar(100) NULL,
    CONSTRAINT PK_PR_GREENSHADES_ELEMENTS PRIMARY KEY (ELEMENTTAG)
)
GO
