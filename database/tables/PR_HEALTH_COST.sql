-- Health-coverage costs read from a file.
IF OBJECT_ID('dbo.PR_HEALTH_COST', 'U') IS NULL
CREATE TABLE dbo.PR_HEALTH_COST (
    CostKey        int IDENTITY(1,1) NOT NULL,
    Value1         nvarchar(50) NULL,
    Value2         nvarchar(50) NULL,
    Amount         money NULL,
    Value4         nvarchar(50) NULL,
    Value5         nvarchar(50) NULL,
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_PR_HEALTH_COST PRIMARY KEY (CostKey)
)
GO
