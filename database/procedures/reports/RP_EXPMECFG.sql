IF OBJECT_ID('dbo.RP_EXPMECFG', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EXPMECFG
GO
-- A credit memo, debit memo or finance charge with its lines, pending or posted, from the company to which it is
-- owed.
CREATE PROCEDURE dbo.RP_EXPMECFG @document char(15) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.document_id, M.billing_id, M.document_date, M.Amount, M.Reference, L.line_id + 0 AS line_id, L.sls_bill_code,
  L.branch_id, L.sls_amount, L.dis_amount, L.tax_amount, L.fin_amount, L.ar_amount, CONVERT(nvarchar(100), NULL) AS Text
INTO #lines
FROM dbo.AR_PENDING_CREDIT_MEMO M
JOIN dbo.AR_PENDING_CREDIT_MEMO_DETAIL L ON L.document_id = M.document_id
WHERE M.document_id = @document
INSERT INTO #lines
SELECT M.document_id, M.billing_id, M.document_date, M.Amount, M.Reference, L.line_id, L.sls_bill_code, L.branch_id,
  L.sls_amount, L.dis_amount, L.tax_amount, L.fin_amount, L.ar_amount, NULL
FROM dbo.AR_PENDING_DEBIT_MEMO M
JOIN dbo.AR_PENDING_DEBIT_MEMO_DETAIL L ON L.document_id = M.document_id
WHERE M.document_id = @document
IF NOT EXISTS (SELECT * FROM #lines)
  INSERT INTO #lines
  SELECT D.DocumentKey, D.BillingProfileKey, D.DocumentDate, D.Amount, LEFT(D.Reference, 50), ISNULL(L.SequenceKey, 1),
    L.JobBillCode, L.BranchKey, S.Sign * ISNULL(L.SLSAmount, 0), S.Sign * ISNULL(L.DiscountAmount, 0),
    S.Sign * ISNULL(L.TaxAmount, 0), S.Sign * ISNULL(L.FinanceAmount, 0), ISNULL(S.Sign * L.ARAmount, D.Amount),
    L.Description
  FROM dbo.AR_DOCUMENT D
  CROSS APPLY (SELECT CASE WHEN D.DocumentKey LIKE 'CRM%' THEN -1 ELSE 1 END AS Sign) S
  LEFT JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = D.DocumentKey AND L.VoidDate IS NULL
  WHERE D.DocumentKey = @document
SELECT RTRIM(L.document_id) AS DocumentKey,
  CASE LEFT(L.document_id, 3)
    WHEN 'CRM' THEN 'CREDIT MEMO'
    WHEN 'FIN' THEN 'FINANCE CHARGE'
    ELSE 'DEBIT MEMO'
  END AS Kind,
  L.document_date AS DocumentDate, L.Amount, L.Reference, C.Customer_Name AS Customer,
  RTRIM(P.CustomerKey) AS CustomerKey,
  ISNULL(NULLIF(P.ContactName, '') + CHAR(10), '')
    + dbo.AddressLines(P.Address1, P.Address2, P.City, P.StateCode, P.PostalCode, P.Country) AS AddressLines,
  COALESCE(L.Text, J.Billing_Description, L.sls_bill_code,
    CASE
      WHEN L.fin_amount <> 0 THEN 'Finance charge'
      WHEN L.tax_amount <> 0 AND L.sls_amount = 0 THEN 'Sales tax'
      ELSE 'Adjustment'
    END) AS Description,
  B.Branch_Name AS Branch, NULLIF(L.sls_amount + L.fin_amount, 0) AS Sales, NULLIF(L.dis_amount, 0) AS Discount,
  NULLIF(L.tax_amount, 0) AS Tax, L.ar_amount AS Total, G.Company, G.CompanyAddress, G.CompanyCityLine, G.CompanyPhone
FROM #lines L
LEFT JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = L.billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = L.sls_bill_code
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = L.branch_id
LEFT JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = L.document_id
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = ISNULL(D.tax_group, P.PRTaxGroupKey)
ORDER BY L.line_id
GO
