-- Adjustments of a client's accounting summary that wait for a ledger batch.
IF OBJECT_ID('dbo.GL_PENDING_TARNEL', 'U') IS NULL
CREATE TABLE dbo.GL_PENDING_TARNEL (
    item_id            int IDENTITY(1,1) NOT NULL,
    batch_id           int NULL,
    Corporation        int NULL,
    department         int NULL,
    Date               datetime NULL,
    amount             money NULL,
    is_debit           bit NOT NULL DEFAULT 0,
    account            int NULL,
    subaccount         int NULL,
    comment            nvarchar(100) NULL,
    reserve_line       int NULL,
    is_reserve         bit NOT NULL DEFAULT 0,
    reason_id          int NULL,
    reserve_id         int NULL,
    gl_journal_pending int NULL,
    CONSTRAINT PK_GL_PENDING_TARNEL PRIMARY KEY (item_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_PENDING_TARNEL_batch_id')
CREATE INDEX IX_GL_PENDING_TARNEL_batch_id ON dbo.GL_PENDING_TARNEL (batch_id)
GO
