-- Requirements that an employee has met.
IF OBJECT_ID('dbo.EmployeeAssignmentRequirements', 'U') IS NULL
CREATE TABLE dbo.EmployeeAssignmentRequirements (
    employee_id            char(8) NOT NULL,
    Assignment_Requirement nvarchar(9) NOT NULL,
    Date_Met               datetime NULL,
    Comment                nvarchar(254) NULL,
    CONSTRAINT PK_EmployeeAssignmentRequirements PRIMARY KEY (employee_id, Assignment_Requirement)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeAssignmentRequirements_Assignment_Requirement')
CREATE INDEX IX_EmployeeAssignmentRequirements_Assignment_Requirement ON dbo.EmployeeAssignmentRequirements (Assignment_Requirement)
GO
