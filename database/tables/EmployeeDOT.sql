-- Occupations that an employee has worked in.
IF OBJECT_ID('dbo.EmployeeDOT', 'U') IS NULL
CREATE TABLE dbo.EmployeeDOT (
    DOTKey           int IDENTITY(1,1) NOT NULL,
    EMPLOYEEDOT_ID   char(8) NULL,
    EMPLOYEE_ID      char(8) NOT NULL,
    DOT_Code         nvarchar(11) NOT NULL,
    Industry_Code    nvarchar(10) NULL,
    Years_Experience int NULL,
    Confidence       nvarchar(10) NULL,
    Comment          nvarchar(254) NULL,
    CONSTRAINT PK_EmployeeDOT PRIMARY KEY (DOTKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeDOT_EMPLOYEE_ID')
CREATE INDEX IX_EmployeeDOT_EMPLOYEE_ID ON dbo.EmployeeDOT (EMPLOYEE_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeDOT_DOT_Code')
CREATE INDEX IX_EmployeeDOT_DOT_Code ON dbo.EmployeeDOT (DOT_Code)
GO
