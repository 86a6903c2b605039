-- Hours that the timesheet service has collected, a row for each pay code. The service's transfer writes them; Status
-- A: approved there. checkout_spid: the connection that is about to import them; ImportedKey: the timecard that they
-- became here.
IF OBJECT_ID('dbo.ZozuDudidPayslip', 'U') IS NULL
CREATE TABLE dbo.ZozuDudidPayslip (
    PayslipLineKey int IDENTITY(1,1) NOT NULL,
    TimecardKey    nvarchar(20) NOT NULL,
    AssignmentKey  char(8) NOT NULL,
    WeekEnding     datetime NOT NULL,
    PayBillCode    nvarchar(10) NOT NULL,
    Units          money NOT NULL DEFAULT 0,
    Status         char(1) NOT NULL DEFAULT 'A',
    checkout_spid  int NULL,
    IsImported     bit NOT NULL DEFAULT 0,
    ImportedKey    int NULL,
    CONSTRAINT PK_ZozuDudidPayslip PRIMARY KEY (PayslipLineKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ZozuDudidPayslip_IsImported')
CREATE INDEX IX_ZozuDudidPayslip_IsImported ON dbo.ZozuDudidPayslip (IsImported, AssignmentKey, WeekEnding)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ZozuDudidPayslip_TimecardKey')
CREATE INDEX IX_ZozuDudidPayslip_TimecardKey ON dbo.ZozuDudidPayslip (TimecardKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ZozuDudidPayslip_ImportedKey')
CREATE INDEX IX_ZozuDudidPayslip_ImportedKey ON dbo.ZozuDudidPayslip (ImportedKey)
GO
