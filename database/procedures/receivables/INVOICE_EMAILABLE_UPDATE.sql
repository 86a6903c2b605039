IF OBJECT_ID('dbo.INVOICE_EMAILABLE_UPDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.INVOICE_EMAILABLE_UPDATE
GO
-- Gives a billing profile another text for the e-mails with its invoices.
CREATE PROCEDURE dbo.INVOICE_EMAILABLE_UPDATE @cbp_email_tempplate_key int, @billing_profile_key char(8) AS
SET NOCOUNT ON
UPDATE dbo.CustomerBillingProfile SET email_template_key = @cbp_email_tempplate_key
WHERE BillingProfileKey = @billing_profile_key
GO
