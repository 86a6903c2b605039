-- The code lists that every workstation keeps, in the order of its code file. IsTree: a longer code is a finer one.
IF OBJECT_ID('dbo.CFG_CodeList', 'U') IS NULL
CREATE TABLE dbo.CFG_CodeList (
    ListName nvarchar(50) NOT NULL,
    Position int NOT NULL,
    IsTree   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CFG_CodeList PRIMARY KEY (ListName)
)
GO
