-- Payments of open batches. Of a card only the last four digits are kept.
IF OBJECT_ID('dbo.AR_PENDING_PAYMENT', 'U') IS NULL
CREATE TABLE dbo.AR_PENDING_PAYMENT (
    document_id        char(15) NOT NULL,
    primary_billing_id char(8) NULL,
    document_date      datetime NULL,
    Amount             money NULL DEFAULT 0,
    Checkbook          nvarchar(20) NULL,
    Reference          nvarchar(256) NULL,
    PAYMENT_METHOD     char(2) NULL,
    CHECK_BANK         nvarchar(9) NULL,
    Check_Number       nvarchar(20) NULL,
    CHECK_ACCOUNT      nvarchar(17) NULL,
    CHARGE_TYPE        nvarchar(10) NULL,
    CHARGE_CVV         nvarchar(4) NULL,
    CHARGE_ACCOUNT     nvarchar(20) NULL,
    CHARGE_EXPIRE      nvarchar(7) NULL,
    batch_id           int NULL,
    IS_SHOW_CUSTOMER   bit NOT NULL DEFAULT 0,
    type               char(1) NULL,
    Corporation        int NULL,
    Department         int NULL,
    Account            int NULL,
    amount_transfer    money NULL DEFAULT 0,
    Reason_ID          int NULL,
    reserve_id         int NULL,
    CONSTRAINT PK_AR_PENDING_PAYMENT PRIMARY KEY (document_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_PENDING_PAYMENT_batch_id')
CREATE INDEX IX_AR_PENDING_PAYMENT_batch_id ON dbo.AR_PENDING_PAYMENT (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_PENDING_PAYMENT_primary_billing_id')
CREATE INDEX IX_AR_PENDING_PAYMENT_primary_billing_id ON dbo.AR_PENDING_PAYMENT (primary_billing_id)
GO
