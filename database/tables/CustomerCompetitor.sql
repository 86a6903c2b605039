-- Competitors seen at a customer.
IF OBJECT_ID('dbo.CustomerCompetitor', 'U') IS NULL
CREATE TABLE dbo.CustomerCompetitor (
    Competitor_ID char(8) NOT NULL,
    Customer_ID   char(8) NULL,
    ActualDate    datetime NULL,
    Competitor    nvarchar(10) NULL,
    Information   nvarchar(10) NULL,
    Bill_Rate     money NULL,
    Pay_Rate      money NULL,
    Comment       nvarchar(254) NULL,
    CONSTRAINT PK_CustomerCompetitor PRIMARY KEY (Competitor_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CustomerCompetitor_Customer_ID')
CREATE INDEX IX_CustomerCompetitor_Customer_ID ON dbo.CustomerCompetitor (Customer_ID)
GO
