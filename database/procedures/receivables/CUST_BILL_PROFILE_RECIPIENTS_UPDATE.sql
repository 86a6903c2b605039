IF OBJECT_ID('dbo.CUST_BILL_PROFILE_RECIPIENTS_UPDATE', 'P') IS NOT NULL
  DROP PROCEDURE dbo.CUST_BILL_PROFILE_RECIPIENTS_UPDATE
GO
-- Sets who gets a copy of a billing profile's invoices: up to nine addresses with commas between them.
CREATE PROCEDURE dbo.CUST_BILL_PROFILE_RECIPIENTS_UPDATE @addresses nvarchar(1000), @profile char(8) AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @place int, @comma int
SELECT @place = 1, @addresses = @addresses + ','
BEGIN TRANSACTION
DELETE dbo.CustomerBillingProfileRecipient WHERE BillingProfileKey = @profile
WHILE @place <= 9 AND CHARINDEX(',', @addresses) > 0
BEGIN
  SET @comma = CHARINDEX(',', @addresses)
  IF @comma > 1
    INSERT INTO dbo.CustomerBillingProfileRecipient (BillingProfileKey, SequenceKey, InternetSMTPEmail)
    VALUES (@profile, @place, LTRIM(LEFT(@addresses, @comma - 1)))
  SELECT @addresses = SUBSTRING(@addresses, @comma + 1, 1000), @place = @place + 1
END
COMMIT TRANSACTION
GO
