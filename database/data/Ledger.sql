-- A chart of accounts to start with, and where payroll, billing and banking post to.
INSERT INTO dbo.gl_account_closing_type (Code, Description)
SELECT * FROM (VALUES
  ('N', 'Balance carries forward to the next year'),
  ('Y', 'Closes to retained earnings')) V (Code, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.gl_account_closing_type T WHERE T.Code = V.Code)
GO
IF NOT EXISTS (SELECT * FROM dbo.GL_ACCOUNT_CATEGORY)
INSERT INTO dbo.GL_ACCOUNT_CATEGORY (Code, Description, gl_closing_type) VALUES
  (100, 'Cash', 'N'),
  (110, 'Receivables', 'N'),
  (150, 'Other assets', 'N'),
  (200, 'Payables', 'N'),
  (210, 'Payroll liabilities', 'N'),
  (300, 'Equity', 'N'),
  (350, 'Retained earnings', 'N'),
  (400, 'Revenue', 'Y'),
  (500, 'Cost of services', 'Y'),
  (600, 'Operating expenses', 'Y'),
  (700, 'Other income and expenses', 'Y')
GO
IF NOT EXISTS (SELECT * FROM dbo.GL_ACCOUNT)
INSERT INTO dbo.GL_ACCOUNT (Account, Description, Category, balance_type) VALUES
  (1000, 'Checking', 100, 'DR'),
  (1010, 'Undeposited payments', 100, 'DR'),
  (1100, 'Accounts receivable', 110, 'DR'),
  (1200, 'Due from other companies', 110, 'DR'),
  (1500, 'Equipment', 150, 'DR'),
  (2000, 'Accounts payable', 200, 'CR'),
  (2100, 'Wages payable', 210, 'CR'),
  (2200, 'Payroll taxes payable', 210, 'CR'),
  (2250, 'Workers'' compensation payable', 210, 'CR'),
  (2300, 'Deductions payable', 210, 'CR'),
  (2400, 'Client reserves', 200, 'CR'),
  (2500, 'Customer overpayments', 200, 'CR'),
  (2600, 'Sales tax payable', 200, 'CR'),
  (2700, 'Bank loans', 200, 'CR'),
  (3000, 'Capital', 300, 'CR'),
  (3500, 'Retained earnings', 350, 'CR'),
  (4000, 'Sales', 400, 'CR'),
  (4100, 'Placement fees', 400, 'CR'),
  (4200, 'Profit from clients', 400, 'CR'),
  (4900, 'Discounts', 400, 'DR'),
  (5000, 'Wages', 500, 'DR'),
  (5100, 'Payroll taxes', 500, 'DR'),
  (5200, 'Workers'' compensation', 500, 'DR'),
  (5300, 'Subcontractors', 500, 'DR'),
  (6000, 'Office expenses', 600, 'DR'),
  (6100, 'Rent', 600, 'DR'),
  (6200, 'Advertising', 600, 'DR'),
  (6300, 'Bad debt', 600, 'DR'),
  (7000, 'Interest income', 700, 'CR'),
  (7100, 'Bank charges', 700, 'DR'),
  (7200, 'Interest expense', 700, 'DR')
GO
INSERT INTO dbo.GL_POSTING_DEFAULT (posting_id, Category, Description, Account)
SELECT * FROM (VALUES
  ('PR-WAGES-DR', 'Payroll', 'Wages: expense', 5000),
  ('PR-WAGES-CR', 'Payroll', 'Wages: payable', 2100),
  ('PR-FICA-DR', 'Payroll', 'Social security and Medicare: expense', 5100),
  ('PR-FICA-CR', 'Payroll', 'Social security and Medicare: payable', 2200),
  ('PR-FUTA-DR', 'Payroll', 'Federal unemployment tax: expense', 5100),
  ('PR-FUTA-CR', 'Payroll', 'Federal unemployment tax: payable', 2200),
  ('PR-FIT-CR', 'Payroll', 'Federal income tax: payable', 2200),
  ('PR-SIT-CR', 'Payroll', 'State income tax: payable', 2200),
  ('PR-LOCAL-CR', 'Payroll', 'Local taxes: payable', 2200),
  ('PR-SUI-DR', 'Payroll', 'State unemployment insurance: expense', 5100),
  ('PR-SUI-CR', 'Payroll', 'State unemployment insurance: payable', 2200),
  ('PR-SDI-DR', 'Payroll', 'State disability insurance: expense', 5100),
  ('PR-SDI-CR', 'Payroll', 'State disability insurance: payable', 2200),
  ('PR-SOP1-DR', 'Payroll', 'State optional tax 1: expense', 5100),
  ('PR-SOP1-CR', 'Payroll', 'State optional tax 1: payable', 2200),
  ('PR-SOP2-DR', 'Payroll', 'State optional tax 2: expense', 5100),
  ('PR-SOP2-CR', 'Payroll', 'State optional tax 2: payable', 2200),
  ('PR-SOP3-DR', 'Payroll', 'State optional tax 3: expense', 5100),
  ('PR-SOP3-CR', 'Payroll', 'State optional tax 3: payable', 2200),
  ('PR-WC-DR', 'Payroll', 'Workers'' compensation: expense', 5200),
  ('PR-WC-CR', 'Payroll', 'Workers'' compensation: payable', 2250),
  ('PR-DED-CR', 'Payroll', 'Deductions: payable', 2300),
  ('AR-RECEIVABLE', 'Billing and Receivables', 'Accounts receivable', 1100),
  ('AR-SALES', 'Billing and Receivables', 'Sales', 4000),
  ('AR-DISCOUNT', 'Billing and Receivables', 'Discounts', 4900),
  ('AR-FINANCECHG', 'Billing and Receivables', 'Finance charges', 7000),
  ('AR-SALESTAX', 'Billing and Receivables', 'Sales tax', 2600),
  ('AR-WRITEOFF', 'Billing and Receivables', 'Bad debt', 6300),
  ('AR-UNDERPAY', 'Billing and Receivables', 'Customer underpayments written off', 6300),
  ('AR-TERMS', 'Billing and Receivables', 'Early payment discounts to customers', 4900),
  ('AR-UNDEPOSITED', 'Billing and Receivables', 'Payments not yet deposited', 1010),
  ('GL-OVER-PAYMENT', 'Billing and Receivables', 'Customer overpayments', 2500),
  ('AP-PAYABLE', 'Payables', 'Accounts payable', 2000),
  ('AP-DISCOUNT', 'Payables', 'Discounts taken', 7000),
  ('AP-EXPENSE', 'Payables', 'Vendor invoices without a category', 6000),
  ('AP-LABOR', 'Payables', 'Vendor labor', 5300),
  ('GL-CORP-TO-CORP', 'General Ledger', 'Transfers between companies', 1200),
  ('CM-CHECKING', 'Banking', 'Checkbooks without their own account', 1000)) V (posting_id, Category, Description,
  Account)
WHERE NOT EXISTS (SELECT * FROM dbo.GL_POSTING_DEFAULT T WHERE T.posting_id = V.posting_id)
GO
-- None is an account of receivables, payables or deposits: these agree with their own books. What one company's checkbook
-- transfers to another's is due between them.
IF NOT EXISTS (SELECT * FROM dbo.GL_CHECKBOOK_CATEGORY)
INSERT INTO dbo.GL_CHECKBOOK_CATEGORY (Description, Account) VALUES
  ('Transfer', 1200),
  ('Interest', 7000),
  ('Bank charges', 7100),
  ('Office expenses', 6000),
  ('Rent', 6100),
  ('Advertising', 6200),
  ('Payroll taxes', 2200),
  ('Workers'' compensation', 2250),
  ('Employee deductions', 2300),
  ('BAI Loan deposit 171', 2700),
  ('BAI Transfer in 275', 1200),
  ('BAI Loan payment 481', 2700),
  ('BAI Transfer out 575', 1200),
  ('BAI Bank charge 699', 7100),
  ('Subcontractors', 5300),
  ('Sales tax', 2600),
  ('Loan interest', 7200)
GO
-- Older lists had loans among the payables and transfers among the undeposited payments.
IF EXISTS (SELECT * FROM dbo.GL_CHECKBOOK_CATEGORY C
    JOIN dbo.GL_POSTING_DEFAULT P ON P.posting_id = 'AP-PAYABLE' AND P.Account = C.Account
    WHERE C.Description LIKE 'BAI Loan %')
  AND NOT EXISTS (SELECT * FROM dbo.GL_ACCOUNT WHERE Account = 2700)
INSERT INTO dbo.GL_ACCOUNT (Account, Description, Category, balance_type) VALUES (2700, 'Bank loans', 200, 'CR')
UPDATE C
SET Account = A.Account
FROM dbo.GL_CHECKBOOK_CATEGORY C
JOIN dbo.GL_POSTING_DEFAULT P ON P.Account = C.Account
JOIN dbo.GL_ACCOUNT A
  ON P.posting_id = 'AP-PAYABLE' AND C.Description LIKE 'BAI Loan %' AND A.Description = 'Bank loans'
    OR P.posting_id = 'AR-UNDEPOSITED' AND (C.Description = 'Transfer' OR C.Description LIKE 'BAI Transfer %')
      AND A.Description = 'Due from other companies'
GO
INSERT INTO dbo.GL_BATCH_STATUS (Code, Description, IsDefault)
SELECT * FROM (VALUES ('E', 'Editing', 1), ('A', 'Approved', 0)) V (Code, Description, IsDefault)
WHERE NOT EXISTS (SELECT * FROM dbo.GL_BATCH_STATUS T WHERE T.Code = V.Code)
GO
INSERT INTO dbo.GL_BATCH_FREQUENCY (Code, Description)
SELECT * FROM (VALUES ('1', 'Single Use'), ('R', 'Recurring')) V (Code, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.GL_BATCH_FREQUENCY T WHERE T.Code = V.Code)
GO
INSERT INTO dbo.GL_JOURNAL_TYPE (Code, Description)
SELECT * FROM (VALUES ('S', 'Standard'), ('R', 'Reversing')) V (Code, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.GL_JOURNAL_TYPE T WHERE T.Code = V.Code)
GO
INSERT INTO dbo.GL_CONFIGURATION (configuration_id, Description)
SELECT * FROM (VALUES (1, 'Account number format')) V (configuration_id, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.GL_CONFIGURATION T WHERE T.configuration_id = V.configuration_id)
GO
