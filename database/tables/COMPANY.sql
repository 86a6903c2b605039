-- Companies of the outside accounting system.
IF OBJECT_ID('dbo.COMPANY', 'U') IS NULL
CREATE TABLE dbo.COMPANY (
    CompanyKey    nvarchar(8) NOT NULL,
    Description50 nvarchar(50) NULL,
    CONSTRAINT PK_COMPANY PRIMARY KEY (CompanyKey)
)
GO
