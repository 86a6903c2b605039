-- Lines of an open credit memo, in order of entry.
IF OBJECT_ID('dbo.AR_PENDING_CREDIT_MEMO_DETAIL', 'U') IS NULL
CREATE TABLE dbo.AR_PENDING_CREDIT_MEMO_DETAIL (
    line_id            int IDENTITY(1,1) NOT NULL,
    document_id        char(15) NOT NULL,
    branch_id          nvarchar(8) NULL,
    ar_amount          money NOT NULL DEFAULT 0,
    sls_amount         money NOT NULL DEFAULT 0,
    sls_bill_code      nvarchar(10) NULL,
    sls_earn_code      nvarchar(10) NULL,
    dis_amount         money NOT NULL DEFAULT 0,
    dis_type           nvarchar(10) NULL,
    tax_amount         money NOT NULL DEFAULT 0,
    tax_code           nvarchar(15) NULL,
    tax_taxable_amount money NOT NULL DEFAULT 0,
    fin_amount         money NOT NULL DEFAULT 0,
    CONSTRAINT PK_AR_PENDING_CREDIT_MEMO_DETAIL PRIMARY KEY (line_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_PENDING_CREDIT_MEMO_DETAIL_document_id')
CREATE INDEX IX_AR_PENDING_CREDIT_MEMO_DETAIL_document_id ON dbo.AR_PENDING_CREDIT_MEMO_DETAIL (document_id)
GO
