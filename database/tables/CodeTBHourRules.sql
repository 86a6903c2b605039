-- Kinds of hours of the timesheet service.
IF OBJECT_ID('dbo.CodeTBHourRules', 'U') IS NULL
CREATE TABLE dbo.CodeTBHourRules (
    Description nvarchar(150) NOT NULL,
    PayBillCode nvarchar(10) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeTBHourRules PRIMARY KEY (Description)
)
GO
