-- Questions of the employee interview.
IF OBJECT_ID('dbo.CFG_EmployeeInterview', 'U') IS NULL
CREATE TABLE dbo.CFG_EmployeeInterview (
    Question_ID    char(8) NOT NULL,
    Category       nvarchar(10) NULL,
    Sequence       int NULL DEFAULT 1,
    Question_Short nvarchar(100) NULL,
    Question_Long  nvarchar(1000) NULL,
    Prompt         nvarchar(255) NULL,
    Choice_List    nvarchar(255) NULL,
    CONSTRAINT PK_CFG_EmployeeInterview PRIMARY KEY (Question_ID)
)
GO
