IF OBJECT_ID('dbo.CUST_BILL_PROFILE_RECIPIENTS_SELECT', 'P') IS NOT NULL
  DROP PROCEDURE dbo.CUST_BILL_PROFILE_RECIPIENTS_SELECT
GO
-- The addresses that get a copy of a billing profile's invoices.
CREATE PROCEDURE dbo.CUST_BILL_PROFILE_RECIPIENTS_SELECT @profile char(8) AS
SET NOCOUNT ON
SELECT InternetSMTPEmail
FROM dbo.CustomerBillingProfileRecipient
WHERE BillingProfileKey = @profile
ORDER BY SequenceKey
GO
