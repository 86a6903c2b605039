-- Sizes of companies by staff.
IF OBJECT_ID('dbo.CodeABLEmployeeSize', 'U') IS NULL
CREATE TABLE dbo.CodeABLEmployeeSize (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeABLEmployeeSize PRIMARY KEY (Code)
)
GO
