-- How an entry of a checkbook is split over branches and categories.
IF OBJECT_ID('dbo.GL_CHECKBOOK_REGISTER_DETAIL', 'U') IS NULL
CREATE TABLE dbo.GL_CHECKBOOK_REGISTER_DETAIL (
    DETAIL_ID               int IDENTITY(1,1) NOT NULL,
    checkbook_register_id   int NULL,
    Type                    nvarchar(2) NULL,
    Category                int NULL,
    branch_id               nvarchar(8) NULL,
    Amount                  money NULL DEFAULT 0,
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
    paid_document_id        int NULL, -- the payable that this part of a check pays
    Account                 int NULL, -- where that stands in the ledger already
    Subaccount              int NULL,
    CONSTRAINT PK_GL_CHECKBOOK_REGISTER_DETAIL PRIMARY KEY (DETAIL_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_DETAIL_checkbook_register_id')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_DETAIL_checkbook_register_id ON dbo.GL_CHECKBOOK_REGISTER_DETAIL (checkbook_register_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_DETAIL_cm_journal_pending')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_DETAIL_cm_journal_pending ON dbo.GL_CHECKBOOK_REGISTER_DETAIL (cm_journal_pending)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_DETAIL_cm_void_journal_pending')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_DETAIL_cm_void_journal_pending ON dbo.GL_CHECKBOOK_REGISTER_DETAIL (cm_void_journal_pending)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_REGISTER_DETAIL_paid_document_id')
CREATE INDEX IX_GL_CHECKBOOK_REGISTER_DETAIL_paid_document_id ON dbo.GL_CHECKBOOK_REGISTER_DETAIL (paid_document_id)
GO
