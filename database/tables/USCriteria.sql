-- What prospect lists can ask for.
IF OBJECT_ID('dbo.USCriteria', 'U') IS NULL
CREATE TABLE dbo.USCriteria (
    USCriteriaKey int NOT NULL,
    Description   nvarchar(50) NULL,
    CONSTRAINT PK_USCriteria PRIMARY KEY (USCriteriaKey)
)
GO
