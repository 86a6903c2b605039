-- Pay and bill lines of a timecard; they go with it.
IF OBJECT_ID('dbo.AIM_TimecardDetail', 'U') IS NULL
CREATE TABLE dbo.AIM_TimecardDetail (
    TimecardDetailKey  int IDENTITY(1,1) NOT NULL,
    TimecardKey        int NOT NULL,
    PayBillCode        nvarchar(10) NOT NULL,
    PayUnits           money NOT NULL DEFAULT 0,
    PayRate            money NOT NULL DEFAULT 0,
    PayExtended        money NOT NULL DEFAULT 0,
    BillUnits          money NOT NULL DEFAULT 0,
    BillRate           money NOT NULL DEFAULT 0,
    BillExtended       money NOT NULL DEFAULT 0,
    VendorKey          char(8) NULL,
    VendorUnits        money NULL,
    VendorRate         money NULL,
    VendorExtended     money NULL,
    discount_type      nvarchar(10) NULL,
    discount_amount    money NOT NULL DEFAULT 0,
    Reference          nvarchar(50) NULL,
    InvoiceField01Data nvarchar(50) NULL,
    InvoiceField02Data nvarchar(50) NULL,
    InvoiceField03Data nvarchar(50) NULL,
    IsAgreed           bit NOT NULL DEFAULT 0, -- an agreed amount that came with imported hours; nobody has entered it
    CONSTRAINT PK_AIM_TimecardDetail PRIMARY KEY (TimecardDetailKey),
    CONSTRAINT FK_AIM_TimecardDetail_AIM_Timecard FOREIGN KEY (TimecardKey) REFERENCES dbo.AIM_Timecard (TimecardKey) ON DELETE CASCADE
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_TimecardDetail_TimecardKey')
CREATE INDEX IX_AIM_TimecardDetail_TimecardKey ON dbo.AIM_TimecardDetail (TimecardKey)
GO
