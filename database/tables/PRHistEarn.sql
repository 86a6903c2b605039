-- Earnings of a payroll check.
IF OBJECT_ID('dbo.PRHistEarn', 'U') IS NULL
CREATE TABLE dbo.PRHistEarn (
    PRHistoryKey      int NOT NULL,
    LineKey           int NOT NULL,
    TCDetailKey       int NULL,
    EARNINGSKEY       nvarchar(10) NULL,
    EARNINGSTYPE      nvarchar(10) NULL,
    Amount            money NULL DEFAULT 0,
    Units             decimal(12,4) NULL DEFAULT 0,
    Rate              money NULL DEFAULT 0,
    CMNAME            nvarchar(60) NULL,
    WEEKENDING        datetime NULL,
    Frequency         char(1) NULL,
    BranchKey         nvarchar(8) NULL,
    PR_Corporation    int NULL,
    PR_Department     int NULL,
    pr_dr_account     int NULL,
    pr_dr_subaccount  int NULL,
    pr_dr_amount      money NULL,
    pr_cr_account     int NULL,
    pr_cr_subaccount  int NULL,
    pr_cr_amount      money NULL,
    JobBillCode       nvarchar(10) NULL,
    WCCode            nvarchar(10) NULL,
    STATEUC           nvarchar(4) NULL,
    STATEWITH         nvarchar(4) NULL,
    LOCALWITH         nvarchar(20) NULL,
    branch_id_em      nvarchar(8) NULL,
    AssignmentKey     char(8) NULL,
    CUSTOMERKEY       char(8) NULL,
    DIVISIONKEY       char(8) NULL,
    BILLINGPROFILEKEY char(8) NULL,
    ORDERKEY          char(8) NULL,
    IsSubjectWC       bit NULL, -- as its pay code was then
    CONSTRAINT PK_PRHistEarn PRIMARY KEY (PRHistoryKey, LineKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistEarn_TCDetailKey')
CREATE INDEX IX_PRHistEarn_TCDetailKey ON dbo.PRHistEarn (TCDetailKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistEarn_WEEKENDING')
CREATE INDEX IX_PRHistEarn_WEEKENDING ON dbo.PRHistEarn (WEEKENDING)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHistEarn_AssignmentKey')
CREATE INDEX IX_PRHistEarn_AssignmentKey ON dbo.PRHistEarn (AssignmentKey)
GO
