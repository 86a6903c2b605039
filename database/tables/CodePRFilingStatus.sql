-- Filing statuses of state and local taxes.
IF OBJECT_ID('dbo.CodePRFilingStatus', 'U') IS NULL
CREATE TABLE dbo.CodePRFilingStatus (
    TaxCode      nvarchar(20) NOT NULL,
    FilingStatus nvarchar(10) NOT NULL,
    Description  nvarchar(64) NULL,
    CONSTRAINT PK_CodePRFilingStatus PRIMARY KEY (TaxCode, FilingStatus)
)
GO
