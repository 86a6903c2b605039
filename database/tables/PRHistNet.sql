-- Net pay of a check in each branch.
IF OBJECT_ID('dbo.PRHistNet', 'U') IS NULL
CREATE TABLE dbo.PRHistNet (
    PRHistoryKey int NOT NULL,
    Branch       nvarchar(8) NOT NULL,
    Amount       money NULL DEFAULT 0,
    CONSTRAINT PK_PRHistNet PRIMARY KEY (PRHistoryKey, Branch)
)
GO
