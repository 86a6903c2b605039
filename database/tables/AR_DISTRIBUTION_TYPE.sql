-- Kinds of receivables postings.
IF OBJECT_ID('dbo.AR_DISTRIBUTION_TYPE', 'U') IS NULL
CREATE TABLE dbo.AR_DISTRIBUTION_TYPE (
    Code        varchar(10) NOT NULL,
    Description varchar(50) NULL,
    CONSTRAINT PK_AR_DISTRIBUTION_TYPE PRIMARY KEY (Code)
)
GO
