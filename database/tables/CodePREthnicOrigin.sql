-- Ethnic origins as the authorities count them.
IF OBJECT_ID('dbo.CodePREthnicOrigin', 'U') IS NULL
CREATE TABLE dbo.CodePREthnicOrigin (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePREthnicOrigin PRIMARY KEY (Code)
)
GO
