-- What payroll (PR), receivables (AR) and payables (AP) owe the ledger: the two sides of each event, debits positive
-- and credits negative. GL_SUBLEDGER_ADD and GL_SUBLEDGER_UNDO write it; a ledger batch marks the lines that it takes.
-- Corporation and Department are those that company and branch had then. given_account is that of a pay code, tax or
-- category. While a line waits (is_open), its account follows the posting defaults and exceptions. paid_key is the
-- document whose open amount the line settles (GL_SUBLEDGER_SETTLE).
IF OBJECT_ID('dbo.GL_SUBLEDGER', 'U') IS NULL
CREATE TABLE dbo.GL_SUBLEDGER (
    line_id          int IDENTITY(1,1) NOT NULL,
    module           char(2) NOT NULL,
    batch_id         int NULL,
    source_key       nvarchar(15) NOT NULL,
    tax_group        nvarchar(15) NULL,
    branch_id        nvarchar(8) NULL,
    post_date        datetime NOT NULL,
    posting_id       nvarchar(20) NOT NULL,
    Amount           money NOT NULL,
    Account          int NULL,
    Subaccount       int NULL,
    Corporation      int NULL,
    Department       int NULL,
    journal_pending  int NULL,
    journal_posted   int NULL,
    is_undo          bit NOT NULL DEFAULT 0,
    given_account    int NULL,
    given_subaccount int NULL,
    is_open          bit NOT NULL DEFAULT 0,
    paid_key         nvarchar(15) NULL,
    CONSTRAINT PK_GL_SUBLEDGER PRIMARY KEY (line_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_source_key')
CREATE INDEX IX_GL_SUBLEDGER_source_key ON dbo.GL_SUBLEDGER (module, source_key)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_paid_key')
CREATE INDEX IX_GL_SUBLEDGER_paid_key ON dbo.GL_SUBLEDGER (module, paid_key)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_batch_id')
CREATE INDEX IX_GL_SUBLEDGER_batch_id ON dbo.GL_SUBLEDGER (batch_id, module)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_module')
CREATE INDEX IX_GL_SUBLEDGER_module ON dbo.GL_SUBLEDGER (module, post_date)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_post_date')
DROP INDEX IX_GL_SUBLEDGER_post_date ON dbo.GL_SUBLEDGER
GO
-- What waits for the ledger, and what a batch has taken (journal_posted IS NULL AND journal_pending = ...). The former
-- stands last: new lines are added there, and an index grows fastest at its end.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_journal')
CREATE INDEX IX_GL_SUBLEDGER_journal
ON dbo.GL_SUBLEDGER (journal_posted DESC, journal_pending DESC, module, post_date)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_waiting')
DROP INDEX IX_GL_SUBLEDGER_waiting ON dbo.GL_SUBLEDGER
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_journal_pending')
DROP INDEX IX_GL_SUBLEDGER_journal_pending ON dbo.GL_SUBLEDGER
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_SUBLEDGER_journal_posted')
DROP INDEX IX_GL_SUBLEDGER_journal_posted ON dbo.GL_SUBLEDGER
GO
