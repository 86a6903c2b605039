-- How a paycheck reaches the employee.
IF OBJECT_ID('dbo.CodePRCheckHandling', 'U') IS NULL
CREATE TABLE dbo.CodePRCheckHandling (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsVisible   bit NOT NULL DEFAULT 1,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRCheckHandling PRIMARY KEY (Code)
)
GO
