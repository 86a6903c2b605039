-- Credit information about a customer.
IF OBJECT_ID('dbo.CustomerCreditDetail', 'U') IS NULL
CREATE TABLE dbo.CustomerCreditDetail (
    Credit_Detail_ID char(8) NOT NULL,
    Customer_ID      char(8) NULL,
    ActualDate       datetime NULL,
    Information      nvarchar(10) NULL,
    Amount           money NULL,
    Comment          nvarchar(254) NULL,
    Source           nvarchar(50) NULL,
    CONSTRAINT PK_CustomerCreditDetail PRIMARY KEY (Credit_Detail_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CustomerCreditDetail_Customer_ID')
CREATE INDEX IX_CustomerCreditDetail_Customer_ID ON dbo.CustomerCreditDetail (Customer_ID)
GO
