-- Where customers come from.
IF OBJECT_ID('dbo.CodeSourceCustomer', 'U') IS NULL
CREATE TABLE dbo.CodeSourceCustomer (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeSourceCustomer PRIMARY KEY (Code)
)
GO
