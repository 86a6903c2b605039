-- Ledger accounts of state taxes.
IF OBJECT_ID('dbo.PR_STATE_US', 'U') IS NULL
CREATE TABLE dbo.PR_STATE_US (
    state_us                nvarchar(4) NOT NULL,
    sui_expense_account     int NULL,
    sdi_expense_account     int NULL,
    sop1_expense_account    int NULL,
    sop2_expense_account    int NULL,
    sop3_expense_account    int NULL,
    sui_expense_subaccount  nvarchar(30) NULL,
    sdi_expense_subaccount  nvarchar(30) NULL,
    sop1_expense_subaccount nvarchar(30) NULL,
    sop2_expense_subaccount nvarchar(30) NULL,
    sop3_expense_subaccount nvarchar(30) NULL,
    sui_payable_account     int NULL,
    sdi_payable_account     int NULL,
    sop1_payable_account    int NULL,
    sop2_payable_account    int NULL,
    sop3_payable_account    int NULL,
    sit_payable_account     int NULL,
    sui_payable_subaccount  nvarchar(30) NULL,
    sdi_payable_subaccount  nvarchar(30) NULL,
    sop1_payable_subaccount nvarchar(30) NULL,
    sop2_payable_subaccount nvarchar(30) NULL,
    sop3_payable_subaccount nvarchar(30) NULL,
    sit_payable_subaccount  nvarchar(30) NULL,
    sop1_prettycodename     nvarchar(8) NULL,
    sop2_prettycodename     nvarchar(8) NULL,
    sop3_prettycodename     nvarchar(8) NULL,
    CONSTRAINT PK_PR_STATE_US PRIMARY KEY (state_us)
)
GO
