-- Guarantees of placements.
IF OBJECT_ID('dbo.CodeCareerGuarantee', 'U') IS NULL
CREATE TABLE dbo.CodeCareerGuarantee (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    NumOfDays   int NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeCareerGuarantee PRIMARY KEY (Code)
)
GO
