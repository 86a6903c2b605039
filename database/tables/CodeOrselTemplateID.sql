-- Templates of web timecards.
IF OBJECT_ID('dbo.CodeOrselTemplateID', 'U') IS NULL
CREATE TABLE dbo.CodeOrselTemplateID (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeOrselTemplateID PRIMARY KEY (Code)
)
GO
