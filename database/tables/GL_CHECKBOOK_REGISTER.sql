-- Entries of a checkbook. Deposits are positive, payments negative; ReconcileStatus N, C cleared, R reconciled.
-- positive_pay_void: whether the bank was last told that the check is void.
IF OBJECT_ID('dbo.GL_CHECKBOOK_REGISTER', 'U') IS NULL
CREATE TABLE dbo.GL_CHECKBOOK_REGISTER (
    RegisterKey             int IDENTITY(1,1) NOT NULL,
    CheckbookKey            nvarchar(20) NULL,
    Type                    nvarchar(2) NULL,
    checkdate               datetime NULL,
    CheckNumber             nvarchar(15) NULL,
    PAYEE                   nvarchar(102) NULL,
    Memo                    nvarchar(100) NULL,
    Amount                  money NULL DEFAULT 0,
    PRHistoryKey            int NULL,
    ReconcileStatus         char(1) NULL DEFAULT 'N',
    VoidDate                datetime NULL,
    BatchKey                int NULL,
    AmountOriginal          money NULL DEFAULT 0,
    AmountCalculated        money NULL DEFAULT 0,
    IsVoid                  bit NOT NULL DEFAULT 0,
    TAX_GROUP               nvarchar(15) NULL,
    branch_id               nvarchar(8) NULL,
    cm_journal_pending      int NULL,
    cm_journal_posted       int NULL,
    cm_corporation          int NULL,
    cm_department           int NULL,
    cm_dr_account           int NULL,
    cm_dr_subaccount        int NULL,
    cm_dr_amount            money NULL,
    cm_cr_account           int NULL,
    cm_cr_subaccount        int NULL,
    cm_cr_amount            money NULL,
    cm_void_journal_pending int NULL,
    cm_void_journal_posted  int NULL,
    cm_void_corporation     int NULL,
    cm_void_department      int NULL,
    cm_void_dr_account      int NULL,
    cm_void_dr_subaccount   int NULL,
    cm_void_dr_amount       money NULL,
    cm_void_cr_account      int NULL,
    cm_void_cr_subaccount   int NULL,
    cm_void_cr_amount       money NULL,
    AP_DOCUMENT_ID          int NULL,
    positive_pay_date       datetime NULL,
    positive_pay_void       bit NULL,
    VoidReconcileStatus     char(1) NULL, -- of what takes a void entry back; payroll's is that of its payments
    CONSTRAINT PK_GL_CHECKBOOK_REGISTER PRIMARY KEY (RegisterKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_CheckbookKey')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_CheckbookKey ON dbo.GL_CHECKBOOK_REGISTER (CheckbookKey, checkdate)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_BatchKey')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_BatchKey ON dbo.GL_CHECKBOOK_REGISTER (BatchKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_PRHistoryKey')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_PRHistoryKey ON dbo.GL_CHECKBOOK_REGISTER (PRHistoryKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_AP_DOCUMENT_ID')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_AP_DOCUMENT_ID ON dbo.GL_CHECKBOOK_REGISTER (AP_DOCUMENT_ID)
GO
-- What waits for the ledger, and what a batch has taken.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_waiting')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_waiting ON dbo.GL_CHECKBOOK_REGISTER (cm_journal_posted, cm_journal_pending)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_cm_journal_pending')
DROP INDEX IX_GL_CHECKBOOK_REGISTER_cm_journal_pending ON dbo.GL_CHECKBOOK_REGISTER
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_waiting_void')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_waiting_void ON dbo.GL_CHECKBOOK_REGISTER (cm_void_journal_posted, cm_void_journal_pending, IsVoid)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_cm_void_journal_pending')
DROP INDEX IX_GL_CHECKBOOK_REGISTER_cm_void_journal_pending ON dbo.GL_CHECKBOOK_REGISTER
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_Type')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_Type ON dbo.GL_CHECKBOOK_REGISTER (Type, checkdate)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_CheckNumber')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_CheckNumber ON dbo.GL_CHECKBOOK_REGISTER (CheckbookKey, CheckNumber)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_VoidDate')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_VoidDate ON dbo.GL_CHECKBOOK_REGISTER (CheckbookKey, VoidDate)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_ReconcileStatus')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_ReconcileStatus ON dbo.GL_CHECKBOOK_REGISTER (ReconcileStatus, CheckbookKey)
GO
-- Of which checks the bank should know.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_positive_pay')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_positive_pay ON dbo.GL_CHECKBOOK_REGISTER (CheckbookKey, positive_pay_date, IsVoid, positive_pay_void, BatchKey)
GO
-- Beside an amount, it tells what somebody earns: REGISTER_PAYEE has the others.
DENY SELECT ON dbo.GL_CHECKBOOK_REGISTER (PAYEE) TO KORVEL_NOPAY
GO
