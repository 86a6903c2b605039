-- Schools of an employee. Months are stored as MMYYYY.
IF OBJECT_ID('dbo.EmployeeEducation', 'U') IS NULL
CREATE TABLE dbo.EmployeeEducation (
    Education_ID        char(8) NOT NULL,
    employee_id         char(8) NULL,
    institution_name    varchar(50) NULL,
    institution_type    varchar(10) NULL,
    Degree              varchar(10) NULL,
    Major_study         varchar(50) NULL,
    Start_Date          varchar(7) NULL,
    End_Date            varchar(7) NULL,
    Address1            varchar(50) NULL,
    Address2            varchar(50) NULL,
    city                varchar(50) NULL,
    statecode           varchar(4) NULL,
    PostalCode          varchar(10) NULL,
    PostalCodePlus      varchar(4) NULL,
    County              varchar(10) NULL,
    Country             varchar(10) NULL,
    GeoLocationKey      int NULL,
    Reference_Check     bit NOT NULL DEFAULT 0,
    other_study         varchar(50) NULL,
    InternetSMTPEmail   varchar(100) NULL,
    InternetHTTPWeb     varchar(200) NULL,
    Phone               varchar(20) NULL,
    Facsimile           varchar(20) NULL,
    Reference_Date      datetime NULL,
    IncludeInAutoResume bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_EmployeeEducation PRIMARY KEY (Education_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeEducation_employee_id')
CREATE INDEX IX_EmployeeEducation_employee_id ON dbo.EmployeeEducation (employee_id)
GO
