-- Debits and credits of a pending journal entry. Corporation NULL: that of the batch.
IF OBJECT_ID('dbo.GL_PENDING_TRANSACTION', 'U') IS NULL
CREATE TABLE dbo.GL_PENDING_TRANSACTION (
    transaction_id int IDENTITY(1,1) NOT NULL,
    journal_id     int NULL,
    Department     int NULL,
    Description    nvarchar(100) NULL,
    Account        int NULL,
    Subaccount     int NULL DEFAULT 0,
    Corporation    int NULL,
    dr_amount      money NULL DEFAULT 0,
    cr_amount      money NULL DEFAULT 0,
    reserve_id     int NULL,
    CONSTRAINT PK_GL_PENDING_TRANSACTION PRIMARY KEY (transaction_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_PENDING_TRANSACTION_journal_id')
CREATE INDEX IX_GL_PENDING_TRANSACTION_journal_id ON dbo.GL_PENDING_TRANSACTION (journal_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_PENDING_TRANSACTION_Department')
CREATE INDEX IX_GL_PENDING_TRANSACTION_Department ON dbo.GL_PENDING_TRANSACTION (Department)
GO
