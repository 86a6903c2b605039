IF OBJECT_ID('dbo.MaySettle') IS NOT NULL DROP FUNCTION dbo.MaySettle
GO
-- How much of a payable a vendor's credit may pay at most; NULL: all of it. What came back of one case of support or of
-- a creditor pays what is due for the same case or for nobody (a refund): the rest is other people's money.
CREATE FUNCTION dbo.MaySettle (@credit int, @document int) RETURNS TABLE AS RETURN (
SELECT CASE
    WHEN EXISTS (SELECT *
      FROM dbo.AP_DOCUMENT_DETAIL L
      JOIN dbo.PRHistDed D ON D.DeductionItemKey = L.pr_deduction_item_id
      LEFT JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = D.DeductionKey
      LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.APVENDORKEY
      WHERE L.document_id = @credit AND (P.Creditor > '' OR V.ACH_ChildSupportOnly = 1))
      THEN (SELECT ISNULL(SUM(D.Owed), 0)
        FROM dbo.PaidFor(@document, 0, 0) D
        WHERE D.Owed > 0 AND (D.EmployeeKey IS NULL OR EXISTS (SELECT *
          FROM dbo.PaidFor(@credit, 0, 0) C
          WHERE C.EmployeeKey = D.EmployeeKey AND ISNULL(C.Reference, '') = ISNULL(D.Reference, ''))))
  END AS Most
)
GO
