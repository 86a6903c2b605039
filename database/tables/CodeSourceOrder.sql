-- Where orders come from.
IF OBJECT_ID('dbo.CodeSourceOrder', 'U') IS NULL
CREATE TABLE dbo.CodeSourceOrder (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeSourceOrder PRIMARY KEY (Code)
)
GO
