-- Why a career offer was declined.
IF OBJECT_ID('dbo.CodeCareerOrderDecline', 'U') IS NULL
CREATE TABLE dbo.CodeCareerOrderDecline (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeCareerOrderDecline PRIMARY KEY (Code)
)
GO
