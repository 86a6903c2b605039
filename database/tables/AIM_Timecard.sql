-- Timecards and career invoices of a batch; the hours stand in AIM_TimecardDetail.
IF OBJECT_ID('dbo.AIM_Timecard', 'U') IS NULL
CREATE TABLE dbo.AIM_Timecard (
    TimecardKey        int IDENTITY(1,1) NOT NULL,
    BatchKey           int NULL,
    IsInvoicePosted    bit NOT NULL DEFAULT 0,
    DocumentNumber     nvarchar(10) NULL,
    PONumber           nvarchar(50) NULL,
    WeekEnding         datetime NULL,
    StartDate          datetime NULL,
    DaysWorked         int NULL DEFAULT 0,
    WeeksWorked        int NULL DEFAULT 1,
    AssignmentKey      char(8) NULL,
    OrderKey           char(8) NULL,
    EmployeeKey        char(8) NULL,
    Frequency          nvarchar(10) NULL,
    DocumentKey        char(15) NULL,
    InvoiceField01Data nvarchar(50) NULL,
    InvoiceField02Data nvarchar(50) NULL,
    InvoiceField03Data nvarchar(50) NULL,
    PaidAgainKey       int NULL, -- the timecard of a void check whose hours this one pays again
    IsFormerTax        bit NOT NULL DEFAULT 0, -- billed again with the sales tax of the void invoice
    CONSTRAINT PK_AIM_Timecard PRIMARY KEY (TimecardKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Timecard_BatchKey')
CREATE INDEX IX_AIM_Timecard_BatchKey ON dbo.AIM_Timecard (BatchKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Timecard_EmployeeKey')
CREATE INDEX IX_AIM_Timecard_EmployeeKey ON dbo.AIM_Timecard (EmployeeKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Timecard_AssignmentKey')
CREATE INDEX IX_AIM_Timecard_AssignmentKey ON dbo.AIM_Timecard (AssignmentKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Timecard_OrderKey')
CREATE INDEX IX_AIM_Timecard_OrderKey ON dbo.AIM_Timecard (OrderKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Timecard_DocumentKey')
CREATE INDEX IX_AIM_Timecard_DocumentKey ON dbo.AIM_Timecard (DocumentKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Timecard_PaidAgainKey')
CREATE INDEX IX_AIM_Timecard_PaidAgainKey ON dbo.AIM_Timecard (PaidAgainKey)
GO
