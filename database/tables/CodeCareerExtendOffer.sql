-- Who makes an offer or checks references.
IF OBJECT_ID('dbo.CodeCareerExtendOffer', 'U') IS NULL
CREATE TABLE dbo.CodeCareerExtendOffer (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeCareerExtendOffer PRIMARY KEY (Code)
)
GO
