-- Kinds of hours of the timesheet service.
IF OBJECT_ID('dbo.CodeTBHourRules', 'U') IS NULL
CREATE TABLE dbo.CodeTBHourRules (
    Description varchar(150) NOT NULL,
    PayBillCode varchar(10) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeTBHourRules PRIMARY KEY (Description)
)
GO
