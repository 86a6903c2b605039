-- Schools of an employee. Months are stored as MMYYYY.
IF OBJECT_ID('dbo.EmployeeEducation', 'U') IS NULL
CREATE TABLE dbo.EmployeeEducation (
    Education_ID        char(8) NOT NULL,
    employee_id         char(8) NULL,
    institution_name    nvarchar(50) NULL,
    institution_type    nvarchar(10) NULL,
    Degree              nvarchar(10) NULL,
    Major_study         nvarchar(50) NULL,
    Start_Date          nvarchar(7) NULL,
    End_Date            nvarchar(7) NULL,
    Address1            nvarchar(50) NULL,
    Address2            nvarchar(50) NULL,
    city                nvarchar(50) NULL,
    statecode           nvarchar(4) NULL,
    PostalCode          nvarchar(10) NULL,
    PostalCodePlus      nvarchar(4) NULL,
    County              nvarchar(10) NULL,
    Country             nvarchar(10) NULL,
    GeoLocationKey      int NULL,
    Reference_Check     bit NOT NULL DEFAULT 0,
    other_study         nvarchar(50) NULL,
    InternetSMTPEmail   nvarchar(100) NULL,
    InternetHTTPWeb     nvarchar(200) NULL,
    Phone               nvarchar(20) NULL,
    Facsimile           nvarchar(20) NULL,
    Reference_Date      datetime NULL,
    IncludeInAutoResume bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_EmployeeEducation PRIMARY KEY (Education_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeEducation_employee_id')
CREATE INDEX IX_EmployeeEducation_employee_id ON dbo.EmployeeEducation (employee_id)
GO
