-- Branches of the agency, each with its company, ledger department and letterhead.
IF OBJECT_ID('dbo.CFG_BranchProfile', 'U') IS NULL
CREATE TABLE dbo.CFG_BranchProfile (
    Branch_ID              nvarchar(8) NOT NULL,
    Branch_Name            nvarchar(50) NULL,
    CompanyName            nvarchar(50) NULL,
    PRTaxGroupKey          nvarchar(15) NULL,
    department             int NULL,
    IsVisible              bit NOT NULL DEFAULT 1,
    Address1               nvarchar(50) NULL,
    Address2               nvarchar(50) NULL,
    City                   nvarchar(50) NULL,
    StateCode              nvarchar(4) NULL,
    PostalCode             nvarchar(10) NULL,
    PostalCodePlus         nvarchar(4) NULL,
    Country                nvarchar(10) NULL,
    GeoLocationKey         int NULL,
    Phone                  nvarchar(20) NULL,
    Facsimile              nvarchar(20) NULL,
    IsBranchInDataFrenzy   bit NOT NULL DEFAULT 0,
    Gross_Profit_Estimator money NULL DEFAULT 0,
    Tamsin_Line_1          nvarchar(120) NULL,
    Tamsin_Line_2          nvarchar(120) NULL,
    Tamsin_Line_3          nvarchar(120) NULL,
    TALXBranch             decimal(10,0) NULL DEFAULT 0,
    UserDefined1           nvarchar(50) NULL,
    UserDefined2           nvarchar(50) NULL,
    UserDefined3           nvarchar(50) NULL,
    pa_psd_code            nvarchar(10) NULL,
    CONSTRAINT PK_CFG_BranchProfile PRIMARY KEY (Branch_ID)
)
GO
