-- Impressions of the employee interview.
IF OBJECT_ID('dbo.EmployeeInterviewSummary', 'U') IS NULL
CREATE TABLE dbo.EmployeeInterviewSummary (
    Employee_ID        char(8) NOT NULL,
    Interview_user     nvarchar(36) NULL,
    communication      nvarchar(10) NULL,
    penmanship         nvarchar(10) NULL,
    composure          nvarchar(10) NULL,
    grooming           nvarchar(10) NULL,
    speech             nvarchar(10) NULL,
    attire             nvarchar(10) NULL,
    User_Defined_1     nvarchar(50) NULL,
    User_Defined_2     nvarchar(50) NULL,
    User_Defined_3     nvarchar(50) NULL,
    monitor_comment    nvarchar(max) NULL,
    comment            nvarchar(max) NULL,
    Interview_DateTime datetime NULL,
    CONSTRAINT PK_EmployeeInterviewSummary PRIMARY KEY (Employee_ID)
)
GO
