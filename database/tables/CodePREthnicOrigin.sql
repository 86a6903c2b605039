-- Ethnic origins as the authorities count them.
IF OBJECT_ID('dbo.CodePREthnicOrigin', 'U') IS NULL
CREATE TABLE dbo.CodePREthnicOrigin (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePREthnicOrigin PRIMARY KEY (Code)
)
GO
