-- Terms, taxes and document kinds of receivables and payables.
IF NOT EXISTS (SELECT * FROM dbo.CodeRMPaymentTerms)
INSERT INTO dbo.CodeRMPaymentTerms (Code, Description, IsDefault, DueType, DueDays, DiscountType, DiscountDays,
  DiscountCalc, DiscountPercent, IsPurchases, IsJexOnly)
VALUES
  ('RECEIPT', 'Due on receipt', 0, 'NET', 0, 'NONE', 0, 'NONE', 0, 0, 0),
  ('NET10', '10 days', 0, 'NET', 10, 'NONE', 0, 'NONE', 0, 0, 0),
  ('NET15', '15 days', 0, 'NET', 15, 'NONE', 0, 'NONE', 0, 0, 0),
  ('NET30', '30 days', 1, 'NET', 30, 'NONE', 0, 'NONE', 0, 0, 0),
  ('2-10N30', '2% 10, net 30', 0, 'NET', 30, 'DAYS', 10, 'PERCENT', 2, 1, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeRMSalesTax)
INSERT INTO dbo.CodeRMSalesTax (Code, Description, IsDefault, Calculation, PercentRate, IsJexOnly)
VALUES ('NONE', 'No sales tax', 1, 'P', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeRMInvoiceFormat)
INSERT INTO dbo.CodeRMInvoiceFormat (Code, Description, CrystalRPT, FormDescription, IsDefault, IsJexOnly) VALUES
  ('STD', 'Standard invoice', 'INVOICE', 'One line for each employee and pay code', 1, 1),
  ('SUM', 'Summary invoice', 'INVSUM', 'One line for each employee and week', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRCheckHandling)
INSERT INTO dbo.CodePRCheckHandling (Code, Description, IsVisible, IsDefault, IsJexOnly) VALUES
  ('MAIL', 'By mail', 1, 1, 0),
  ('HOLD', 'Hold at branch', 1, 0, 0),
  ('CUST', 'Deliver to the customer', 1, 0, 0)
GO
INSERT INTO dbo.AP_DOCUMENT_TYPE (Code, Description)
SELECT * FROM (VALUES
  ('INV', 'Invoice'),
  ('DRM', 'Debit Memo'),
  ('CRM', 'Credit Memo'),
  ('PYC', 'Computer Payment'),
  ('PYM', 'Manual Payment'),
  ('APL', 'Apply')) V (Code, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.AP_DOCUMENT_TYPE T WHERE T.Code = V.Code)
GO
IF NOT EXISTS (SELECT * FROM dbo.AP_DISCOUNT_TERMS)
INSERT INTO dbo.AP_DISCOUNT_TERMS (Code, Description, IsDefault, Calculation, net_days, net_dom, net_dom_grace,
  discount_percent, discount_days)
VALUES
  ('NET30', '30 days', 1, 1, 30, 0, 0, 0, 0),
  ('RECEIPT', 'Due on receipt', 0, 1, 0, 0, 0, 0, 0),
  ('2-10N30', '2% 10, net 30', 0, 1, 30, 0, 0, 2, 10),
  ('EOM10', 'Due on the 10th of next month', 0, 2, 0, 10, 9, 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeVendorClassification)
INSERT INTO dbo.CodeVendorClassification (Code, Description, IsDefault, Account, IsJexOnly) VALUES
  ('SUP', 'Supplier', 1, 2000, 0),
  ('SUB', 'Subcontractor', 0, 2000, 0),
  ('DED', 'Deduction payee', 0, 2300, 0),
  ('TAX', 'Tax agency', 0, 2200, 0)
GO
INSERT INTO dbo.AR_INVOICE_DELIVERY_METHODS (delivery_method, delivery_method_description)
SELECT * FROM (VALUES ('PRT', 'Print'), ('EML', 'E-mail')) V (delivery_method, delivery_method_description)
WHERE NOT EXISTS (SELECT * FROM dbo.AR_INVOICE_DELIVERY_METHODS T WHERE T.delivery_method = V.delivery_method)
GO
IF NOT EXISTS (SELECT * FROM dbo.AR_PAYMENT_CHARGE_TYPE)
INSERT INTO dbo.AR_PAYMENT_CHARGE_TYPE (Code, Description) VALUES
  ('VISA', 'Visa'),
  ('MC', 'MasterCard'),
  ('AMEX', 'American Express'),
  ('DISC', 'Discover')
GO
IF NOT EXISTS (SELECT * FROM dbo.AR_DISCOUNT_TYPE)
INSERT INTO dbo.AR_DISCOUNT_TYPE (Code, Description, Account) VALUES
  ('VOLUME', 'Volume discount', 4900),
  ('PROMPT', 'Prompt payment', 4900)
GO
INSERT INTO dbo.BATCH_TYPE (Source, Description50, IsCreatable)
SELECT * FROM (VALUES
  ('AR-PAYMENT', 'Payment', 1),
  ('AR-DEBIT', 'Debit Memo', 1),
  ('AR-CREDIT', 'Credit Memo', 1),
  ('AR-FINANCECHG', 'Finance Charge', 1),
  ('AR-APPLY', 'Unapplied Cash', 1),
  ('INVOICE-BUILD', 'Invoice Build', 0),
  ('AR-DEPOSIT', 'Deposit', 0),
  ('AP-INVOICE', 'Invoice', 1),
  ('AP-DEBIT', 'Debit Memo', 1),
  ('AP-CREDIT', 'Credit Memo', 1),
  ('AP-APPLY', 'Apply Unapplied Documents', 1),
  ('AP-PAY-COMPUTER', 'Computer Payment', 1),
  ('AP-PAY-MANUAL', 'Manual Payment', 1)) V (Source, Description50, IsCreatable)
WHERE NOT EXISTS (SELECT * FROM dbo.BATCH_TYPE T WHERE T.Source = V.Source)
GO
-- The accounting summary: its fixed lines, and the lines that a client may place on lines 4 to 9.
INSERT INTO dbo.CodeAccountingSummaryClientReserve (Code, Description, account, IsReserve)
SELECT * FROM (VALUES
  (1, 'Sales', 4000, 1),
  (2, 'Payroll cost', 5000, 1),
  (3, 'Fees', 4000, 1),
  (4, 'Reserve 1', 2400, 1),
  (5, 'Reserve 2', 2400, 1),
  (6, 'Reserve 3', 2400, 1),
  (7, 'Reserve 4', 2400, 1),
  (8, 'Reserve 5', 2400, 1),
  (9, 'Reserve 6', 2400, 1),
  (10, 'Balance forward', 2400, 1),
  (11, 'Profit', 4200, 0),
  (20, 'Workers'' compensation reserve', 2400, 1),
  (21, 'Bad debt reserve', 2400, 1),
  (22, 'Tax reserve', 2400, 1),
  (23, 'Escrow', 2400, 1)) V (Code, Description, account, IsReserve)
WHERE NOT EXISTS (SELECT * FROM dbo.CodeAccountingSummaryClientReserve T WHERE T.Code = V.Code)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeAccountingSummaryReportGroup)
INSERT INTO dbo.CodeAccountingSummaryReportGroup (Code, Description) VALUES
  (0, 'Not Applicable'),
  (1, 'Payments'),
  (2, 'Transfers'),
  (3, 'Fees')
GO
INSERT INTO dbo.AccountingSummaryAdjustmentReasons (Reason_Code, Reason, IsReserve, ClientCost, IsJEXOnly, ReportGroup,
  SortOrder)
SELECT * FROM (VALUES
  ('OVERPAY', 'Customer overpayment', 0, 0, 1, 0, 1),
  ('ACCSUMBOTH', 'Both pages of the summary', 1, 1, 1, 0, 2),
  ('INTXFER', 'Internal transfer', 1, 1, 1, 2, 3),
  ('EXTXFER', 'External transfer', 1, 1, 1, 2, 4),
  ('Lockbox', 'Lockbox payment', 0, 0, 1, 0, 5),
  ('CHECKREQ', 'Check request', 1, 1, 1, 1, 6),
  ('FEE', 'Fee', 0, 0, 0, 0, 7),
  ('CORRECT', 'Correction', 0, 2, 0, 0, 8)) V (Reason_Code, Reason, IsReserve, ClientCost, IsJEXOnly, ReportGroup,
  SortOrder)
WHERE NOT EXISTS (SELECT * FROM dbo.AccountingSummaryAdjustmentReasons T WHERE T.Reason_Code = V.Reason_Code)
  AND (V.IsJEXOnly = 1 OR NOT EXISTS (SELECT * FROM dbo.AccountingSummaryAdjustmentReasons))
GO
