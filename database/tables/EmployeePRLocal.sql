-- Local taxes of an employee. Without a tax engine GNIS is ???; IntegerCode is that engine's number of the tax.
IF OBJECT_ID('dbo.EmployeePRLocal', 'U') IS NULL
CREATE TABLE dbo.EmployeePRLocal (
    EMPLOYEE_ID      char(8) NOT NULL,
    LocalCode        nvarchar(20) NOT NULL,
    GNIS             nvarchar(20) NOT NULL DEFAULT '???',
    ChangeChecked    bit NOT NULL DEFAULT 0,
    FilingStatus     nvarchar(10) NULL,
    IsAutomatic      bit NOT NULL DEFAULT 0,
    exemptions       int NULL DEFAULT 0,
    AdditionalAmount money NULL DEFAULT 0,
    Inactive         bit NOT NULL DEFAULT 0,
    IsCountyReside   bit NOT NULL DEFAULT 0,
    IsCityReside     bit NOT NULL DEFAULT 0,
    IsSchoolReside   bit NOT NULL DEFAULT 0,
    IsCountyExempt   bit NOT NULL DEFAULT 0,
    IsCityExempt     bit NOT NULL DEFAULT 0,
    IsSchoolExempt   bit NOT NULL DEFAULT 0,
    CountyExempts    int NULL DEFAULT 0,
    CityExempts      int NULL DEFAULT 0,
    SchoolCode       nvarchar(20) NULL,
    MunicCode        nvarchar(20) NULL,
    IntegerCode      int NULL,
    CONSTRAINT PK_EmployeePRLocal PRIMARY KEY (EMPLOYEE_ID, LocalCode, GNIS)
)
GO
