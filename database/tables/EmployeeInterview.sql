-- Answers of the employee interview.
IF OBJECT_ID('dbo.EmployeeInterview', 'U') IS NULL
CREATE TABLE dbo.EmployeeInterview (
    Employee_ID char(8) NOT NULL,
    Question_ID char(8) NOT NULL,
    Answer_Text nvarchar(max) NULL,
    CONSTRAINT PK_EmployeeInterview PRIMARY KEY (Employee_ID, Question_ID)
)
GO
