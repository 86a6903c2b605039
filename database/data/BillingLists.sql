-- Lists of billing, receivables and payables. A list that already has codes belongs to the agency and stays as it is.
IF NOT EXISTS (SELECT * FROM dbo.IO_AttachTimeslip)
INSERT INTO dbo.IO_AttachTimeslip (Code, Description, IsDefault, IsJexOnly) VALUES ('N', 'No', 1, 0), ('Y', 'Yes', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_FinanceCharge)
INSERT INTO dbo.IO_FinanceCharge (Code, Description, IsDefault, IsJexOnly)
VALUES ('N', 'None', 1, 0), ('M', 'Monthly', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InvoiceCycle)
INSERT INTO dbo.IO_InvoiceCycle (Code, Description, IsDefault, IsJexOnly) VALUES
  ('W', 'Weekly', 1, 0),
  ('B', 'Every two weeks', 0, 0),
  ('M', 'Monthly', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InvoiceCycleEnding)
INSERT INTO dbo.IO_InvoiceCycleEnding (Code, Description, IsDefault, IsJexOnly) VALUES
  ('SUN', 'Sunday', 1, 0),
  ('MON', 'Monday', 0, 0),
  ('TUE', 'Tuesday', 0, 0),
  ('WED', 'Wednesday', 0, 0),
  ('THU', 'Thursday', 0, 0),
  ('FRI', 'Friday', 0, 0),
  ('SAT', 'Saturday', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Month)
INSERT INTO dbo.IO_Month (Code, Description, IsDefault, IsJexOnly) VALUES
  ('01', 'January', 1, 1),
  ('02', 'February', 0, 1),
  ('03', 'March', 0, 1),
  ('04', 'April', 0, 1),
  ('05', 'May', 0, 1),
  ('06', 'June', 0, 1),
  ('07', 'July', 0, 1),
  ('08', 'August', 0, 1),
  ('09', 'September', 0, 1),
  ('10', 'October', 0, 1),
  ('11', 'November', 0, 1),
  ('12', 'December', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeOrselCollectionFormat)
INSERT INTO dbo.CodeOrselCollectionFormat (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0', 'Weekly total', 1, 0),
  ('1', 'Daily hours', 0, 0),
  ('2', 'Daily start and end times', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeOrselTemplateID)
INSERT INTO dbo.CodeOrselTemplateID (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0', 'None', 1, 0),
  ('1', 'Hours', 0, 0),
  ('2', 'Hours and expenses', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeRMCostMethod)
INSERT INTO dbo.CodeRMCostMethod (Code, Description, IsDefault, IsJexOnly)
VALUES ('S', 'Standard', 1, 0), ('P', 'Percent of pay', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeRMInvoiceHandling)
INSERT INTO dbo.CodeRMInvoiceHandling (Code, Description, IsDefault, IsJexOnly) VALUES
  ('40', 'Overtime after 40 hours', 1, 0),
  ('M', 'By mail', 0, 0),
  ('E', 'By email', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeRMInvoiceSort)
INSERT INTO dbo.CodeRMInvoiceSort (Code, Description, IsDefault, IsJexOnly) VALUES
  ('WE', 'Week ending', 1, 1),
  ('LN', 'Last name', 0, 1),
  ('JOB', 'Job title', 0, 1),
  ('BR', 'Branch', 0, 0),
  ('PO', 'Purchase order', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeRMStatementCycle)
INSERT INTO dbo.CodeRMStatementCycle (Code, Description, IsDefault, IsJexOnly) VALUES
  ('M', 'Monthly', 1, 0),
  ('W', 'Weekly', 0, 0),
  ('N', 'None', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.AR_DISTRIBUTION_TYPE)
INSERT INTO dbo.AR_DISTRIBUTION_TYPE (Code, Description) VALUES
  ('SLS', 'Sales'),
  ('TAX', 'Sales tax'),
  ('DIS', 'Discount'),
  ('FIN', 'Finance charge')
GO
IF NOT EXISTS (SELECT * FROM dbo.WebTimecardEmployeeFormat)
INSERT INTO dbo.WebTimecardEmployeeFormat (Code, Description, IsDefault, IsJexOnly) VALUES
  ('LF', 'Last name, first name', 1, 0),
  ('FL', 'First name, last name', 0, 0),
  ('NR', 'Badge number', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.portal_contact_ar_access)
INSERT INTO dbo.portal_contact_ar_access (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'None', 1, 1),
  ('O', 'This billing profile only', 0, 1),
  ('A', 'All of the customer''s invoices', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.portal_contact_order_access)
INSERT INTO dbo.portal_contact_order_access (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'None', 1, 1),
  ('O', 'Own orders only', 0, 1),
  ('D', 'The division''s orders', 0, 1),
  ('A', 'All of the customer''s orders', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.PR_POSITIVE_PAY)
INSERT INTO dbo.PR_POSITIVE_PAY (Code, Description, IsDefault, IsJexOnly) VALUES ('STANDARD', 'Standard layout', 1, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePayCardFormat)
INSERT INTO dbo.CodePayCardFormat (Code, Description, IsDefault, IsJexOnly) VALUES ('STANDARD', 'Standard layout', 1, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.AP_TAX_TYPE)
INSERT INTO dbo.AP_TAX_TYPE (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'Not reported', 1, 0),
  ('7', 'Nonemployee compensation', 0, 0),
  ('1', 'Rents', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.AP_IMPORT_DEDUCTION_GROUP)
INSERT INTO dbo.AP_IMPORT_DEDUCTION_GROUP (Code, Description, IsDefault, IsJexOnly) VALUES
  ('V', 'One voucher for each vendor', 1, 1),
  ('E', 'One voucher for each employee', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.AP_IMPORT_TIMECARD_GROUP)
INSERT INTO dbo.AP_IMPORT_TIMECARD_GROUP (Code, Description, IsDefault, IsJexOnly) VALUES
  ('V', 'One voucher for each vendor', 1, 1),
  ('T', 'One voucher for each timecard', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeQueryFormat)
INSERT INTO dbo.CodeQueryFormat (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Spreadsheet', 0, 1),
  ('2', 'Text', 1, 1),
  ('3', 'Text without headings', 0, 1)
GO
