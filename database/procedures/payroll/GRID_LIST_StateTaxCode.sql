IF OBJECT_ID('dbo.GRID_LIST_StateTaxCode', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_StateTaxCode
GO
-- States with the ledger accounts of their taxes.
CREATE PROCEDURE dbo.GRID_LIST_StateTaxCode @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT K.Code AS State, K.Description AS Name, S.sui_expense_account, S.sui_expense_subaccount, S.sdi_expense_account,
  S.sdi_expense_subaccount, S.sop1_expense_account, S.sop1_expense_subaccount, S.sop2_expense_account,
  S.sop2_expense_subaccount, S.sop3_expense_account, S.sop3_expense_subaccount, S.sui_payable_account,
  S.sui_payable_subaccount, S.sdi_payable_account, S.sdi_payable_subaccount, S.sop1_payable_account,
  S.sop1_payable_subaccount, S.sop2_payable_account, S.sop2_payable_subaccount, S.sop3_payable_account,
  S.sop3_payable_subaccount, S.sit_payable_account, S.sit_payable_subaccount, S.sop1_prettycodename,
  S.sop2_prettycodename, S.sop3_prettycodename
INTO #rows
FROM dbo.CodePRState K
LEFT JOIN dbo.PR_STATE_US S ON S.state_us = K.Code
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
