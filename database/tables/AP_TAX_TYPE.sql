-- How payments to a vendor are reported.
IF OBJECT_ID('dbo.AP_TAX_TYPE', 'U') IS NULL
CREATE TABLE dbo.AP_TAX_TYPE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_AP_TAX_TYPE PRIMARY KEY (Code)
)
GO
