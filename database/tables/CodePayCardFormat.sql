-- Paycard files.
IF OBJECT_ID('dbo.CodePayCardFormat', 'U') IS NULL
CREATE TABLE dbo.CodePayCardFormat (
    Code        nvarchar(20) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePayCardFormat PRIMARY KEY (Code)
)
GO
