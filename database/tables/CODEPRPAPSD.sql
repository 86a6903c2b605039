-- Political subdivisions of Pennsylvania.
IF OBJECT_ID('dbo.CODEPRPAPSD', 'U') IS NULL
CREATE TABLE dbo.CODEPRPAPSD (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CODEPRPAPSD PRIMARY KEY (Code)
)
GO
