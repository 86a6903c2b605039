-- Accounts that a branch uses in place of others.
IF OBJECT_ID('dbo.GL_POSTING_EXCEPTION', 'U') IS NULL
CREATE TABLE dbo.GL_POSTING_EXCEPTION (
    item_id       int IDENTITY(1,1) NOT NULL,
    PRTaxGroupKey nvarchar(15) NULL,
    Branch        nvarchar(8) NULL,
    old_account   int NULL,
    new_account   int NULL,
    CONSTRAINT PK_GL_POSTING_EXCEPTION PRIMARY KEY (item_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_POSTING_EXCEPTION_PRTaxGroupKey')
CREATE UNIQUE INDEX IX_GL_POSTING_EXCEPTION_PRTaxGroupKey ON dbo.GL_POSTING_EXCEPTION (PRTaxGroupKey, Branch, old_account)
GO
