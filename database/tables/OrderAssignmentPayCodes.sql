-- Rates of an assignment for further pay codes. Rows are inserted by position; an assignment that is not saved yet
-- has a key of its own.
IF OBJECT_ID('dbo.OrderAssignmentPayCodes', 'U') IS NULL
CREATE TABLE dbo.OrderAssignmentPayCodes (
    ASSIGNMENT_ID char(8) NOT NULL,
    Order_ID      char(8) NOT NULL,
    PayCode       nvarchar(10) NOT NULL,
    SortOrder     int NULL,
    RatePay       money NOT NULL DEFAULT 0,
    RateBill      money NOT NULL DEFAULT 0,
    VendorPay     money NOT NULL DEFAULT 0
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignmentPayCodes_ASSIGNMENT_ID')
CREATE INDEX IX_OrderAssignmentPayCodes_ASSIGNMENT_ID ON dbo.OrderAssignmentPayCodes (ASSIGNMENT_ID, PayCode)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignmentPayCodes_Order_ID')
CREATE INDEX IX_OrderAssignmentPayCodes_Order_ID ON dbo.OrderAssignmentPayCodes (Order_ID)
GO
