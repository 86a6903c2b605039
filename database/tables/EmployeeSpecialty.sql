-- Specialties of an employee. Rows are inserted by position: exactly these three columns.
IF OBJECT_ID('dbo.EmployeeSpecialty', 'U') IS NULL
CREATE TABLE dbo.EmployeeSpecialty (
    EMPLOYEEKEY   char(8) NOT NULL,
    SpecialtyCode nvarchar(10) NULL,
    Years         decimal(9,2) NULL DEFAULT 0
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeSpecialty_EMPLOYEEKEY')
CREATE INDEX IX_EmployeeSpecialty_EMPLOYEEKEY ON dbo.EmployeeSpecialty (EMPLOYEEKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeSpecialty_SpecialtyCode')
CREATE INDEX IX_EmployeeSpecialty_SpecialtyCode ON dbo.EmployeeSpecialty (SpecialtyCode)
GO
