-- Impressions of the employee interview.
IF OBJECT_ID('dbo.EmployeeInterviewSummary', 'U') IS NULL
CREATE TABLE dbo.EmployeeInterviewSummary (
    Employee_ID        char(8) NOT NULL,
    Interview_user     varchar(36) NULL,
    communication      varchar(10) NULL,
    penmanship         varchar(10) NULL,
    composure          varchar(10) NULL,
    grooming           varchar(10) NULL,
    speech             varchar(10) NULL,
    attire             varchar(10) NULL,
    User_Defined_1     varchar(50) NULL,
    User_Defined_2     varchar(50) NULL,
    User_Defined_3     varchar(50) NULL,
    monitor_comment    varchar(4096) NULL,
    comment            varchar(4096) NULL,
    Interview_DateTime datetime NULL,
    CONSTRAINT PK_EmployeeInterviewSummary PRIMARY KEY (Employee_ID)
)
GO
