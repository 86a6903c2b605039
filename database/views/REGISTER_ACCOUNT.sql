IF OBJECT_ID('dbo.REGISTER_ACCOUNT', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_ACCOUNT
GO
-- The account that a line of a checkbook's entry goes to when a ledger batch takes it: that of its category, of the
-- payable that it pays or of its posting, and what the branch's exceptions make of it. What was taken before keeps it
-- (is_kept). A deposit takes a payment, a paycheck its wages and a vendor's check the bill from where they have waited,
-- also when the checkbook or the posting has another account for them since.
CREATE VIEW dbo.REGISTER_ACCOUNT AS
SELECT X.DETAIL_ID,
  COALESCE(K.Account, E.new_account, O.Account, P.Account) AS Account,
  CASE
    WHEN K.Account IS NOT NULL THEN K.Subaccount
    WHEN O.Account IS NULL THEN P.Subaccount
    ELSE O.Subaccount
  END AS Subaccount,
  CASE WHEN K.Account IS NULL THEN 0 ELSE 1 END AS is_kept,
  O.Account AS given_account, O.Subaccount AS given_subaccount,
  COALESCE('The posting ' + P.posting_id, 'The checkbook category "' + C.Description + '"',
    'The entry "' + R.PAYEE + '"', 'An entry without a payee') AS Name
FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL X
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = X.checkbook_register_id
JOIN dbo.GL_CHECKBOOK B ON B.CheckbookKey = R.CheckbookKey
LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = X.Category AND R.Type = 'M'
LEFT JOIN dbo.GL_POSTING_DEFAULT P ON P.posting_id = CASE R.Type WHEN 'PR' THEN 'PR-WAGES-CR'
  WHEN 'AR' THEN 'AR-UNDEPOSITED' WHEN 'AP' THEN 'AP-PAYABLE' END
LEFT JOIN dbo.AP_DOCUMENT A ON A.document_id = ISNULL(X.paid_document_id, R.AP_DOCUMENT_ID)
OUTER APPLY (SELECT TOP 1 1 AS IsFound, given_account, given_subaccount, Subaccount,
    CASE WHEN is_open = 0 OR journal_pending > 0 OR journal_posted > 0 THEN Account END AS Account
  FROM dbo.GL_SUBLEDGER
  WHERE R.Type <> 'M'
    AND module = R.Type
    AND source_key =
      CASE R.Type WHEN 'PR' THEN RTRIM(R.PRHistoryKey) WHEN 'AP' THEN RTRIM(X.paid_document_id) ELSE R.Memo END
    AND posting_id = P.posting_id
    AND (R.Type = 'AR' OR branch_id = X.branch_id)
  ORDER BY line_id) W
CROSS APPLY (SELECT COALESCE(X.cm_dr_account, X.cm_cr_account, X.Account, W.Account) AS Account,
    CASE
      WHEN ISNULL(X.cm_dr_account, X.cm_cr_account) IS NOT NULL THEN ISNULL(X.cm_dr_subaccount, X.cm_cr_subaccount)
      WHEN X.Account IS NOT NULL THEN X.Subaccount
      ELSE W.Subaccount
    END AS Subaccount) K
CROSS APPLY ( -- an account of its own, where it has one
  SELECT CASE R.Type WHEN 'M' THEN C.Account WHEN 'AP' THEN A.Account
      WHEN 'AR' THEN CASE W.IsFound WHEN 1 THEN W.given_account ELSE B.undeposited_account END
    END AS Account,
    CASE R.Type WHEN 'M' THEN C.Subaccount WHEN 'AP' THEN A.Subaccount
      WHEN 'AR' THEN CASE W.IsFound WHEN 1 THEN W.given_subaccount ELSE B.undeposited_subaccount END
    END AS Subaccount) O
LEFT JOIN dbo.GL_POSTING_EXCEPTION E ON E.PRTaxGroupKey = R.TAX_GROUP AND E.Branch = X.branch_id
  AND E.old_account = ISNULL(O.Account, P.Account)
GO
