-- Rates of an order for further pay codes. Rows are inserted by position.
IF OBJECT_ID('dbo.OrderMasterPayCodes', 'U') IS NULL
CREATE TABLE dbo.OrderMasterPayCodes (
    ORDER_ID  char(8) NOT NULL,
    PayCode   nvarchar(10) NOT NULL,
    SortOrder int NULL,
    RatePay   money NOT NULL DEFAULT 0,
    RateBill  money NOT NULL DEFAULT 0
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMasterPayCodes_ORDER_ID')
CREATE INDEX IX_OrderMasterPayCodes_ORDER_ID ON dbo.OrderMasterPayCodes (ORDER_ID, PayCode)
GO
