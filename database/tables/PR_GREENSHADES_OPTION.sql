-- Exports and imports of the tax-reporting program.
IF OBJECT_ID('dbo.PR_GREENSHADES_OPTION', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_OPTION (
    Code             nvarchar(10) NOT NULL,
    Description      nvarchar(50) NULL,
    IsVisible        bit NOT NULL DEFAULT 1,
    file_name_prefix nvarchar(40) NULL,
    file_name_suffix nvarchar(40) NULL,
    file_extension   nvarchar(10) NULL,
    CONSTRAINT PK_PR_GREENSHADES_OPTION PRIMARY KEY (Code)
)
GO
