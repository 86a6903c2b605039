-- Branches of the agency, each with its company, ledger department and letterhead.
IF OBJECT_ID('dbo.CFG_BranchProfile', 'U') IS NULL
CREATE TABLE dbo.CFG_BranchProfile (
    Branch_ID              varchar(8) NOT NULL,
    Branch_Name            varchar(50) NULL,
    CompanyName            varchar(50) NULL,
    PRTaxGroupKey          varchar(15) NULL,
    department             int NULL,
    IsVisible              bit NOT NULL DEFAULT 1,
    Address1               varchar(50) NULL,
    Address2               varchar(50) NULL,
    City                   varchar(50) NULL,
    StateCode              varchar(4) NULL,
    PostalCode             varchar(10) NULL,
    PostalCodePlus         varchar(4) NULL,
    Country                varchar(10) NULL,
    GeoLocationKey         int NULL,
    Phone                  varchar(20) NULL,
    Facsimile              varchar(20) NULL,
    IsBranchInDataFrenzy   bit NOT NULL DEFAULT 0,
    Gross_Profit_Estimator money NULL DEFAULT 0,
    Tamsin_Line_1          varchar(120) NULL,
    Tamsin_Line_2          varchar(120) NULL,
    Tamsin_Line_3          varchar(120) NULL,
    TALXBranch             decimal(10,0) NULL DEFAULT 0,
    UserDefined1           varchar(50) NULL,
    UserDefined2           varchar(50) NULL,
    UserDefined3           varchar(50) NULL,
    pa_psd_code            varchar(10) NULL,
    CONSTRAINT PK_CFG_BranchProfile PRIMARY KEY (Branch_ID)
)
GO
