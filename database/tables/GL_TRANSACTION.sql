-- Posted debits and credits. reserve_id: the line of the accounting summary that it moves; ExportDay: the day whose
-- export to the outside accounting system has it, later than its own if that had been exported before it was posted.
IF OBJECT_ID('dbo.GL_TRANSACTION', 'U') IS NULL
CREATE TABLE dbo.GL_TRANSACTION (
    transaction_id   int NOT NULL,
    journal_id       int NOT NULL,
    Description      nvarchar(100) NULL,
    Corporation      int NOT NULL,
    Department       int NOT NULL,
    Account          int NOT NULL,
    Subaccount       int NOT NULL DEFAULT 0,
    transaction_date datetime NULL,
    dr_amount        money NOT NULL DEFAULT 0,
    cr_amount        money NOT NULL DEFAULT 0,
    reserve_id       int NULL,
    ExportDay        datetime NULL,
    CONSTRAINT PK_GL_TRANSACTION PRIMARY KEY (transaction_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_TRANSACTION_journal_id')
CREATE INDEX IX_GL_TRANSACTION_journal_id ON dbo.GL_TRANSACTION (journal_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_TRANSACTION_Account')
CREATE INDEX IX_GL_TRANSACTION_Account ON dbo.GL_TRANSACTION (Account, transaction_date)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_TRANSACTION_Department')
CREATE INDEX IX_GL_TRANSACTION_Department ON dbo.GL_TRANSACTION (Department)
GO
