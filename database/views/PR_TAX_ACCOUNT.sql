IF OBJECT_ID('dbo.PR_TAX_ACCOUNT', 'V') IS NOT NULL DROP VIEW dbo.PR_TAX_ACCOUNT
GO
-- Ledger accounts of the taxes of each state and of the codes of workers' compensation, one row a tax and place.
CREATE VIEW dbo.PR_TAX_ACCOUNT AS
SELECT 'SIT' AS Tax, state_us AS Place, CONVERT(int, NULL) AS expense_account,
  CONVERT(nvarchar(30), NULL) AS expense_subaccount, sit_payable_account AS payable_account,
  sit_payable_subaccount AS payable_subaccount
FROM dbo.PR_STATE_US
UNION ALL SELECT 'SUI', state_us, sui_expense_account, sui_expense_subaccount, sui_payable_account,
  sui_payable_subaccount
FROM dbo.PR_STATE_US
UNION ALL SELECT 'SDI', state_us, sdi_expense_account, sdi_expense_subaccount, sdi_payable_account,
  sdi_payable_subaccount
FROM dbo.PR_STATE_US
UNION ALL SELECT 'SOP1', state_us, sop1_expense_account, sop1_expense_subaccount, sop1_payable_account,
  sop1_payable_subaccount
FROM dbo.PR_STATE_US
UNION ALL SELECT 'SOP2', state_us, sop2_expense_account, sop2_expense_subaccount, sop2_payable_account,
  sop2_payable_subaccount
FROM dbo.PR_STATE_US
UNION ALL SELECT 'SOP3', state_us, sop3_expense_account, sop3_expense_subaccount, sop3_payable_account,
  sop3_payable_subaccount
FROM dbo.PR_STATE_US
UNION ALL SELECT 'WC', WCCode, wc_expense_account, wc_expense_subaccount, wc_payable_account, wc_payable_subaccount
FROM dbo.WCCode
GO
