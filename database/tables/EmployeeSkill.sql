-- Skills of an employee. Status follows the employee's own. A skill that is not listed is refused.
IF OBJECT_ID('dbo.EmployeeSkill', 'U') IS NULL
CREATE TABLE dbo.EmployeeSkill (
    EMPLOYEE_ID           char(8) NOT NULL,
    Skill_ID              nvarchar(9) NOT NULL,
    Status                nvarchar(10) NULL,
    Years_Experience      int NULL,
    Actual_Job_Experience bit NOT NULL DEFAULT 0,
    Confidence            nvarchar(10) NULL,
    Comment               nvarchar(254) NULL,
    CONSTRAINT PK_EmployeeSkill PRIMARY KEY (EMPLOYEE_ID, Skill_ID),
    CONSTRAINT FK_EmployeeSkill_IO_Skill FOREIGN KEY (Skill_ID) REFERENCES dbo.IO_Skill (Code)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeSkill_Skill_Employee')
CREATE INDEX IX_EmployeeSkill_Skill_Employee ON dbo.EmployeeSkill (Skill_ID, EMPLOYEE_ID)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeSkill_Skill_ID') DROP INDEX IX_EmployeeSkill_Skill_ID ON dbo.EmployeeSkill
GO
