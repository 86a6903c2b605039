-- Resumes that were sent to a contact for an order.
IF OBJECT_ID('dbo.resumestatus', 'U') IS NULL
CREATE TABLE dbo.resumestatus (
    InternalID     int IDENTITY(1,1) NOT NULL,
    EMPLOYEEKEY    char(8) NOT NULL,
    orderkey       char(8) NULL,
    ContactKey     char(8) NULL,
    Status         nvarchar(10) NULL,
    CreateDatetime datetime NULL DEFAULT GETDATE(),
    CreateUser     nvarchar(36) NULL,
    ModifyDatetime datetime NULL DEFAULT GETDATE(),
    ModifyUser     nvarchar(36) NULL,
    CONSTRAINT PK_resumestatus PRIMARY KEY (InternalID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_resumestatus_EMPLOYEEKEY')
CREATE INDEX IX_resumestatus_EMPLOYEEKEY ON dbo.resumestatus (EMPLOYEEKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_resumestatus_orderkey')
CREATE INDEX IX_resumestatus_orderkey ON dbo.resumestatus (orderkey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_resumestatus_ContactKey')
CREATE INDEX IX_resumestatus_ContactKey ON dbo.resumestatus (ContactKey)
GO
