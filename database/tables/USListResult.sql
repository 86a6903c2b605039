-- What a prospect list has found.
IF OBJECT_ID('dbo.USListResult', 'U') IS NULL
CREATE TABLE dbo.USListResult (
    ResultKey    int IDENTITY(1,1) NOT NULL,
    USListKey    int NOT NULL,
    CustomerKey  char(8) NULL,
    DivisionKey  char(8) NULL,
    ContactKey   char(8) NULL,
    OrderKey     char(8) NULL,
    CustomerName nvarchar(60) NULL,
    DivisionName nvarchar(50) NULL,
    ContactName  nvarchar(101) NULL,
    Phone        nvarchar(20) NULL,
    CONSTRAINT PK_USListResult PRIMARY KEY (ResultKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_USListResult_USListKey')
CREATE INDEX IX_USListResult_USListKey ON dbo.USListResult (USListKey)
GO
