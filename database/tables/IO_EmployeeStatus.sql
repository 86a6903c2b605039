-- Statuses of employees.
IF OBJECT_ID('dbo.IO_EmployeeStatus', 'U') IS NULL
CREATE TABLE dbo.IO_EmployeeStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_EmployeeStatus PRIMARY KEY (Code)
)
GO
