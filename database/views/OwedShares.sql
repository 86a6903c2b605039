IF OBJECT_ID('dbo.OwedShares') IS NOT NULL DROP FUNCTION dbo.OwedShares
GO
-- The ledger lines that settle so much of a receivable or payable, after @before of it: divided over the companies,
-- branches, departments and accounts where it stands open, in proportion. What settles all of it leaves nothing
-- anywhere. A negative amount takes back what the source @by has settled. given_account is where the document stands
-- for good (is_final) or what its Account is found by while it waits for the ledger.
CREATE FUNCTION dbo.OwedShares (@module char(2), @document nvarchar(15), @by nvarchar(15), @before money, @amount money)
RETURNS TABLE AS RETURN (
SELECT tax_group, branch_id, Corporation, Department, Account, is_final,
  CASE is_final WHEN 1 THEN Account ELSE given_account END AS given_account,
  CASE is_final WHEN 1 THEN Subaccount ELSE given_subaccount END AS given_subaccount,
  CONVERT(money, -SIGN(Total) * (ROUND((Before + Paid) * Place / Total, 2) - ROUND(Before * Place / Total, 2)
    - ROUND((Before + Paid) * (Place - Owed) / Total, 2) + ROUND(Before * (Place - Owed) / Total, 2))) AS Amount
FROM (SELECT *, CONVERT(decimal(19, 4), @before) AS Before, CONVERT(decimal(19, 4), ABS(@amount)) AS Paid,
    SUM(Owed) OVER () AS Total,
    SUM(Owed) OVER (ORDER BY tax_group, branch_id, Corporation, Department, Account ROWS UNBOUNDED PRECEDING) AS Place
  FROM (SELECT tax_group, branch_id, Corporation, Department, Account, MAX(Subaccount) AS Subaccount,
      MAX(given_account) AS given_account, MAX(given_subaccount) AS given_subaccount, MAX(is_final) AS is_final,
      CONVERT(decimal(19, 4), SUM(Amount)) AS Owed
    FROM (SELECT S.tax_group, S.branch_id, S.Corporation, S.Department, S.Amount, S.given_account, S.given_subaccount,
        F.is_final, CASE F.is_final WHEN 1 THEN ISNULL(S.Account, A.Account) ELSE A.Account END AS Account,
        CASE F.is_final WHEN 1 THEN S.Subaccount ELSE A.Subaccount END AS Subaccount
      FROM (SELECT line_id
        FROM dbo.GL_SUBLEDGER
        WHERE module = @module AND source_key = @document AND paid_key IS NULL AND @amount > 0
        UNION ALL
        SELECT line_id
        FROM dbo.GL_SUBLEDGER
        WHERE module = @module AND paid_key = @document AND (@amount > 0 OR source_key = @by)) K
      JOIN dbo.GL_SUBLEDGER S ON S.line_id = K.line_id AND S.posting_id IN ('AR-RECEIVABLE', 'AP-PAYABLE')
      JOIN dbo.SUBLEDGER_ACCOUNT A ON A.line_id = S.line_id
      CROSS APPLY (SELECT CASE WHEN S.is_open = 0 OR S.journal_pending > 0 OR S.journal_posted > 0 THEN 1 ELSE 0
        END AS is_final) F
      UNION ALL -- payments to vendors stand in the checkbooks
      SELECT R.TAX_GROUP, X.branch_id, X.cm_corporation, X.cm_department, -X.Amount, A.given_account,
        A.given_subaccount,
        CASE WHEN X.Account > 0 OR X.cm_journal_pending > 0 OR X.cm_journal_posted > 0 THEN 1 ELSE 0 END,
        A.Account, A.Subaccount
      FROM (SELECT DETAIL_ID
        FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL
        WHERE paid_document_id = TRY_CONVERT(int, @document)
        UNION ALL
        SELECT D.DETAIL_ID
        FROM dbo.GL_CHECKBOOK_REGISTER E
        JOIN dbo.GL_CHECKBOOK_REGISTER_DETAIL D ON D.checkbook_register_id = E.RegisterKey
        WHERE E.AP_DOCUMENT_ID = TRY_CONVERT(int, @document) AND D.paid_document_id IS NULL) K
      JOIN dbo.GL_CHECKBOOK_REGISTER_DETAIL X ON X.DETAIL_ID = K.DETAIL_ID
      JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = X.checkbook_register_id AND R.IsVoid = 0
      JOIN dbo.REGISTER_ACCOUNT A ON A.DETAIL_ID = X.DETAIL_ID
      WHERE @module = 'AP' AND @amount > 0) L
    GROUP BY tax_group, branch_id, Corporation, Department, Account
    HAVING SUM(Amount) <> 0) G) S
WHERE Total <> 0
)
GO
