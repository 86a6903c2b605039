IF OBJECT_ID('dbo.ep_get_customer', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_customer
GO
-- A text about a customer. CUSTNAME: its name; BILLNAME: its name and that of its first billing profile.
CREATE PROCEDURE dbo.ep_get_customer @what nvarchar(30), @customer char(8) AS
SET NOCOUNT ON
IF @what = 'BILLNAME'
  SELECT C.Customer_Name,
    (SELECT TOP 1 P.ProfileDescription
      FROM dbo.CustomerBillingProfile P
      WHERE P.CustomerKey = C.Customer_ID
      ORDER BY P.BillingProfileKey) AS BillingName
  FROM dbo.CustomerMaster C
  WHERE C.Customer_ID = @customer
ELSE
  SELECT Customer_Name FROM dbo.CustomerMaster WHERE Customer_ID = @customer
GO
