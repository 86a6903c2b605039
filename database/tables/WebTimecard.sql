-- Hours that were entered on the web portal, a row for each pay code. Status: 0 editing, P waits for the supervisor,
-- A approved, R rejected. checkout_spid: the connection that is about to import them; ImportedKey: the timecard that
-- they became.
IF OBJECT_ID('dbo.WebTimecard', 'U') IS NULL
CREATE TABLE dbo.WebTimecard (
    WebTimecardKey int IDENTITY(1,1) NOT NULL,
    BranchKey      nvarchar(8) NULL,
    CustomerKey    char(8) NOT NULL,
    WeekEnding     datetime NOT NULL,
    AssignmentKey  char(8) NOT NULL,
    PayBillCode    nvarchar(10) NOT NULL,
    Units          money NOT NULL DEFAULT 0,
    Status         char(1) NOT NULL DEFAULT '0',
    checkout_spid  int NULL,
    IsImported     bit NOT NULL DEFAULT 0,
    ImportedKey    int NULL,
    CONSTRAINT PK_WebTimecard PRIMARY KEY (WebTimecardKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WebTimecard_IsImported')
CREATE INDEX IX_WebTimecard_IsImported ON dbo.WebTimecard (IsImported, CustomerKey, WeekEnding)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WebTimecard_AssignmentKey')
CREATE INDEX IX_WebTimecard_AssignmentKey ON dbo.WebTimecard (AssignmentKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WebTimecard_checkout_spid')
CREATE INDEX IX_WebTimecard_checkout_spid ON dbo.WebTimecard (checkout_spid)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WebTimecard_ImportedKey')
CREATE INDEX IX_WebTimecard_ImportedKey ON dbo.WebTimecard (ImportedKey)
GO
