-- State-specific payroll settings of an employee.
IF OBJECT_ID('dbo.PAYROLL_EMPLOYEE_STATE_SETTINGS', 'U') IS NULL
CREATE TABLE dbo.PAYROLL_EMPLOYEE_STATE_SETTINGS (
    Employee_ID char(8) NOT NULL,
    State_Code  nvarchar(4) NOT NULL,
    Setting_ID  nvarchar(50) NOT NULL,
    Value       nvarchar(100) NULL,
    CONSTRAINT PK_PAYROLL_EMPLOYEE_STATE_SETTINGS PRIMARY KEY (Employee_ID, State_Code, Setting_ID)
)
GO
