-- Further bank accounts of an employee beside the first one.
IF OBJECT_ID('dbo.EmployeeDirectDepositSupplemental', 'U') IS NULL
CREATE TABLE dbo.EmployeeDirectDepositSupplemental (
    DirectDepositKey     int IDENTITY(1,1) NOT NULL,
    Employee_ID          char(8) NULL,
    AccountNumber        nvarchar(17) NULL,
    BankRTN              nvarchar(9) NULL,
    IsPrenote            bit NOT NULL DEFAULT 0,
    BankAccountType      char(1) NULL DEFAULT 'C',
    IsPercent            bit NOT NULL DEFAULT 0,
    IsAmount             bit NOT NULL DEFAULT 0,
    IsRemaining          bit NOT NULL DEFAULT 0,
    Amount               money NULL DEFAULT 0,
    ADPDirectDepositCode nvarchar(2) NULL DEFAULT '',
    CONSTRAINT PK_EmployeeDirectDepositSupplemental PRIMARY KEY (DirectDepositKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeDirectDepositSupplemental_Employee_ID')
CREATE INDEX IX_EmployeeDirectDepositSupplemental_Employee_ID ON dbo.EmployeeDirectDepositSupplemental (Employee_ID)
GO
