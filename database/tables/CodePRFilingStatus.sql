-- Filing statuses of state and local taxes.
IF OBJECT_ID('dbo.CodePRFilingStatus', 'U') IS NULL
CREATE TABLE dbo.CodePRFilingStatus (
    TaxCode      varchar(20) NOT NULL,
    FilingStatus varchar(10) NOT NULL,
    Description  varchar(64) NULL,
    CONSTRAINT PK_CodePRFilingStatus PRIMARY KEY (TaxCode, FilingStatus)
)
GO
