-- Service areas of an employee. Rows are inserted by position: exactly these two columns.
IF OBJECT_ID('dbo.EmployeeServiceArea', 'U') IS NULL
CREATE TABLE dbo.EmployeeServiceArea (
    EMPLOYEE_ID  char(8) NOT NULL,
    Service_Area nvarchar(10) NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeServiceArea_EMPLOYEE_ID')
CREATE INDEX IX_EmployeeServiceArea_EMPLOYEE_ID ON dbo.EmployeeServiceArea (EMPLOYEE_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeServiceArea_Service_Area')
CREATE INDEX IX_EmployeeServiceArea_Service_Area ON dbo.EmployeeServiceArea (Service_Area)
GO
