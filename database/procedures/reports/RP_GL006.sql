IF OBJECT_ID('dbo.RP_GL006', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_GL006
GO
-- The payments of a deposit, for the slip that goes to the bank.
CREATE PROCEDURE dbo.RP_GL006 @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT R.checkdate AS DepositDate, K.CheckbookKey, K.Description50 AS Checkbook, RTRIM(K.DD_AccountNumber) AS Account,
  B.Bank_Name AS Bank, G.Company, G.CompanyAddress, G.CompanyCityLine, P.Check_Number AS CheckNumber,
  C.Customer_Name AS Customer, P.document_date AS Date, RTRIM(P.document_id) AS PaymentKey, R.Amount,
  CASE P.PAYMENT_METHOD WHEN 'CA' THEN 'Cash' WHEN 'CC' THEN 'Cards' ELSE 'Checks' END AS Kind
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = R.CheckbookKey
LEFT JOIN dbo.BankMaster B ON B.Bank_RTN = K.BankRTN
LEFT JOIN dbo.AR_PAYMENT P ON P.checkbook_register_id = R.RegisterKey
LEFT JOIN dbo.CustomerBillingProfile L ON L.BillingProfileKey = P.primary_billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = L.CustomerKey
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = R.TAX_GROUP
WHERE R.BatchKey = @batch AND R.Type = 'AR' AND R.IsVoid = 0
ORDER BY K.CheckbookKey, Kind, C.Customer_Name, P.Check_Number
GO
