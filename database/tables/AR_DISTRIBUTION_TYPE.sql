-- Kinds of receivables postings.
IF OBJECT_ID('dbo.AR_DISTRIBUTION_TYPE', 'U') IS NULL
CREATE TABLE dbo.AR_DISTRIBUTION_TYPE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_AR_DISTRIBUTION_TYPE PRIMARY KEY (Code)
)
GO
