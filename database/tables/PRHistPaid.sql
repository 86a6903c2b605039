-- How a check was paid: P printed, D direct deposit, PC paycard. ReconcileStatus as in GL_CHECKBOOK_REGISTER; when a
-- check is void whose money had left the bank, VoidReconcileStatus is that of the line by which it comes back.
IF OBJECT_ID('dbo.PRHistPaid', 'U') IS NULL
CREATE TABLE dbo.PRHistPaid (
    PRPaidKey           int IDENTITY(1,1) NOT NULL,
    PRHistoryKey        int NULL,
    CHECKMETHOD         nvarchar(2) NULL,
    PayAmount           money NULL DEFAULT 0,
    DDPRENOTEAMOUNT     money NULL DEFAULT 0,
    CheckRegisterKey    int NULL,
    ReconcileStatus     char(1) NULL DEFAULT 'N',
    DDTRANBATCHKEY      int NULL,
    PCTRANBATCHKEY      int NULL,
    AccountNumber       nvarchar(17) NULL,
    BankRTN             nvarchar(9) NULL,
    BankAccountType     char(1) NULL,
    VoidTranBatchKey    int NULL,
    VoidReconcileStatus char(1) NULL,
    CONSTRAINT PK_PRHistPaid PRIMARY KEY (PRPaidKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_PRHistoryKey')
CREATE INDEX IX_PRHistPaid_PRHistoryKey ON dbo.PRHistPaid (PRHistoryKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_CheckRegisterKey')
CREATE INDEX IX_PRHistPaid_CheckRegisterKey ON dbo.PRHistPaid (CheckRegisterKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_DDTRANBATCHKEY')
CREATE INDEX IX_PRHistPaid_DDTRANBATCHKEY ON dbo.PRHistPaid (DDTRANBATCHKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_PCTRANBATCHKEY')
CREATE INDEX IX_PRHistPaid_PCTRANBATCHKEY ON dbo.PRHistPaid (PCTRANBATCHKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_CHECKMETHOD')
CREATE INDEX IX_PRHistPaid_CHECKMETHOD ON dbo.PRHistPaid (CHECKMETHOD, DDTRANBATCHKEY, PCTRANBATCHKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_ReconcileStatus')
CREATE INDEX IX_PRHistPaid_ReconcileStatus ON dbo.PRHistPaid (ReconcileStatus)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistPaid_VoidReconcileStatus')
CREATE INDEX IX_PRHistPaid_VoidReconcileStatus ON dbo.PRHistPaid (VoidReconcileStatus)
GO
