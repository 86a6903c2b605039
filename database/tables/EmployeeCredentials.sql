-- Licences and certificates of an employee.
IF OBJECT_ID('dbo.EmployeeCredentials', 'U') IS NULL
CREATE TABLE dbo.EmployeeCredentials (
    Employee_ID                 char(8) NOT NULL,
    Credential_ID               nvarchar(9) NOT NULL,
    IncludeInAutoResume         bit NOT NULL DEFAULT 0,
    IssueDate                   datetime NULL,
    ExpirationDate              datetime NULL,
    RestrictAssignmentIfExpired bit NOT NULL DEFAULT 0,
    AlertDaysBeforeExpiration   int NULL DEFAULT 0,
    UserToAlert                 nvarchar(36) NULL,
    AlertUponExpiration         bit NOT NULL DEFAULT 0,
    Comment                     nvarchar(254) NULL,
    AlertedOn                   datetime NULL, -- when the user to alert last got a task
    CONSTRAINT PK_EmployeeCredentials PRIMARY KEY (Employee_ID, Credential_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeCredentials_Credential_ID')
CREATE INDEX IX_EmployeeCredentials_Credential_ID ON dbo.EmployeeCredentials (Credential_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeCredentials_ExpirationDate')
CREATE INDEX IX_EmployeeCredentials_ExpirationDate ON dbo.EmployeeCredentials (ExpirationDate)
GO
