-- Categories of the timesheet service.
IF OBJECT_ID('dbo.CodeTBCategories', 'U') IS NULL
CREATE TABLE dbo.CodeTBCategories (
    Description  nvarchar(150) NOT NULL,
    Billing_Code nvarchar(10) NULL,
    IsDefault    bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeTBCategories PRIMARY KEY (Description)
)
GO
