-- Transfers between clients or lines of the accounting summary that wait for a ledger batch.
IF OBJECT_ID('dbo.GL_PENDING_TARNEL_TRANSFER', 'U') IS NULL
CREATE TABLE dbo.GL_PENDING_TARNEL_TRANSFER (
    item_id            int IDENTITY(1,1) NOT NULL,
    batch_id           int NULL,
    CorporationFrom    int NULL,
    DepartmentFrom     int NULL,
    CorporationTo      int NULL,
    DepartmentTo       int NULL,
    amount             money NULL,
    date               datetime NULL,
    is_debit           bit NOT NULL DEFAULT 0,
    comment            nvarchar(100) NULL,
    is_external        bit NOT NULL DEFAULT 0,
    LineIDFrom         int NULL,
    LineIDTo           int NULL,
    reason_id          int NULL,
    gl_journal_pending int NULL,
    CONSTRAINT PK_GL_PENDING_TARNEL_TRANSFER PRIMARY KEY (item_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_PENDING_TARNEL_TRANSFER_batch_id')
CREATE INDEX IX_GL_PENDING_TARNEL_TRANSFER_batch_id ON dbo.GL_PENDING_TARNEL_TRANSFER (batch_id)
GO
