-- Values of a employee for the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_EMPLOYEE', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_EMPLOYEE (
    EmployeeKey char(8) NOT NULL,
    ELEMENTTAG  nvarchar(100) NOT NULL,
    VALUE       nvarchar(255) NULL,
    CONSTRAINT PK_PR_GREENSHADES_EMPLOYEE PRIMARY KEY (EmployeeKey, ELEMENTTAG)
)
GO
