-- The report explorer: folders, reports and what each asks. Reports below 50,000 are the system's own and are made anew
-- with every change; their templates lie in resources/reports and come with the upgrade.
INSERT INTO dbo.CFG_REPORT_GROUP (Group_ID, PARENT_GROUP_ID, Description, DISPLAY_ORDER, IS_EXPANDED)
SELECT * FROM (VALUES
  (1, NULL, 'Employees', 1, 1),
  (2, NULL, 'Customers', 2, 1),
  (3, NULL, 'Orders and Assignments', 3, 1),
  (4, NULL, 'Payroll', 4, 1),
  (5, NULL, 'Receivables', 5, 1),
  (6, NULL, 'Payables', 6, 1),
  (7, NULL, 'General Ledger', 7, 1)) V (Group_ID, Parent, Description, DisplayOrder, IsExpanded)
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_REPORT_GROUP G WHERE G.Group_ID = V.Group_ID)
GO
-- Prompts: a letter each, in the order of the template's parameters (see below).
DECLARE @reports TABLE (Id int, Number nvarchar(20), GroupId int, Title nvarchar(100), Prompts nvarchar(10),
  CanSuppress bit, IsDbf bit, Description nvarchar(1000), DataUsed nvarchar(1000), SortedBy nvarchar(1000))
INSERT INTO @reports VALUES
  (101, 'EM001', 1, 'Employee List', 'BS', 0, 0, 'Phone number, email address and city of each employee.',
  'Employees of the branch with the selected status', 'Branch, last name'),
  (102, 'EM002', 1, 'Available Employees', 'BK', 0, 0,
  'Active employees without an assignment, and when they are available.',
  'Availability and skills, including more specific skills under the selected skill', 'Branch, first available date'),
  (103, 'EM003', 1, 'Expiring Credentials', 'FTB', 0, 0,
  'Licenses and certifications that expire in the date range, so that they can be renewed in time.',
  'Credentials of active employees', 'Expiration date'),
  (104, 'EM004', 1, 'New Hires', 'FTB', 0, 0, 'Employees hired in the date range, with their source and I-9 date.',
  'Hire dates from employees'' payroll settings', 'Branch, hire date'),
  (105, 'LB001', 1, 'Mailing Labels', 'B', 0, 1, 'Address labels for active employees, 30 to a letter-size sheet.',
  'Mailing addresses', 'Postal code, name'),
  (201, 'CM001', 2, 'Customers and Contacts', 'B', 0, 0,
  'Each customer''s divisions and contacts, with phone numbers and email addresses.',
  'Active divisions and their contacts', 'Customer, division, contact'),
  (202, 'CM002', 2, 'Sales Calls by User', 'FTU', 0, 0,
  'Calls and visits by each user in the date range, with comments.', 'Call reports', 'User, date'),
  (203, 'CM003', 2, 'Customers Without Orders', 'FTB', 0, 0,
  'Customers with no orders in the date range, and the last order of each.', 'Customers and orders',
  'Branch, customer'),
  (301, 'OM001', 3, 'Open Orders', 'B', 0, 0,
  'Orders that aren''t closed: how many employees they need and have, when and for which customer.',
  'Orders without an actual end date', 'Branch, start date'),
  (302, 'OM002', 3, 'Orders Taken and Filled', 'FTB', 0, 0,
  'Orders taken in the date range, and how many openings were filled.', 'Orders by the date they were taken',
  'Branch, date'),
  (303, 'OA001', 3, 'Active Assignments', 'BC', 0, 0, 'Employees currently on assignment, with start dates and rates.',
  'Assignments without an actual end date', 'Branch, customer, employee'),
  (304, 'OA002', 3, 'Assignments Ending', 'FTB', 0, 0,
  'Assignments that end in the date range, so that you can place the employees again.',
  'Estimated end dates of open assignments', 'End date'),
  (305, 'OA003', 3, 'Ended Assignments by Reason', 'FTB', 0, 0,
  'Assignments that ended in the date range, grouped by reason.', 'Assignments by actual end date', 'Reason, date'),
  (401, 'TC001', 4, 'Missing Timecards', 'WB', 0, 0,
  'Employees who were on assignment in the week but have no timecard.', 'Assignments without a timecard for the week',
  'Branch, customer, employee'),
  (402, 'PR001', 4, 'Payroll Register', 'FTO', 1, 0, 'Every check with its gross pay, taxes, deductions and net pay.',
  'Checks by check date, each in the branch with most of its pay; voided checks don''t count',
  'Company, check date, employee'),
  (403, 'PR002', 4, 'Check Register', 'FTX', 0, 0,
  'Payroll checks in a checkbook by number, and which ones have cleared.', 'Checkbook entries',
  'Checkbook, check number'),
  (404, 'PR003', 4, 'Taxes and Deductions', 'FTO', 1, 0,
  'Taxes and deductions withheld from pay, and the employer''s share.',
  'Taxes and deductions by check date, without voided checks', 'Company, payer, tax'),
  (405, 'PR004', 4, 'Earnings by Employee', 'FTE', 1, 0, 'Hours and pay for one employee or all employees.',
  'Earnings by check date, without voided checks', 'Employee, check date'),
  (406, 'PR005', 4, 'Workers'' Compensation', 'FTA', 1, 0, 'Pay and premiums by state and workers'' compensation code.',
  'Earnings by check date, less earlier checks on the day they were voided', 'State, code'),
  (501, 'AR001', 5, 'Invoice Register', 'FTB', 1, 0, 'Invoices in the date range.',
  'Invoices by invoice date, less voided ones on the day of the void', 'Branch, invoice'),
  (502, 'AR002', 5, 'Aged Receivables', 'DB', 1, 0, 'What customers owe, by age.',
  'Open documents as of the selected date, in the branch of the billing profile', 'Branch, customer, due date'),
  (503, 'AR003', 5, 'Payments Received', 'FT', 1, 0, 'Customer payments and the invoices they were applied to.',
  'Payments by payment date', 'Date, payment'),
  (504, 'AR004', 5, 'Sales Tax', 'FTB', 1, 0, 'Sales tax charged, by tax schedule.',
  'Invoices by invoice date, less voided ones on the day of the void', 'Schedule, invoice'),
  (505, 'AR005', 5, 'Gross Profit by Customer', 'FTB', 1, 0,
  'Sales, the cost of the work and gross profit for each customer.',
  'The lines of the invoice register, and the pay for their hours whenever it was paid', 'Branch, customer'),
  (601, 'AP001', 6, 'Open Payables', 'D', 1, 0, 'What the agency owes its vendors as of a date.',
  'Open vendor documents', 'Vendor, due date'),
  (602, 'AP002', 6, 'Payments to Vendors', 'FTV', 1, 0, 'Payments to one vendor or all vendors.',
  'Payments by payment date', 'Vendor, date'),
  (701, 'GL001', 7, 'Trial Balance', 'D', 0, 0, 'The balance of each account as of a date.', 'Ledger transactions',
  'Corporation, account'),
  (702, 'GL003', 7, 'Account Transactions', 'FT', 1, 0, 'Transactions on each account in the date range.',
  'Ledger transactions', 'Account, date'),
  (703, 'EXPACCSUM', 7, 'Accounting Summary', 'ND', 0, 0,
  'A department''s account activity for the week ending on a date, with transactions waiting to be posted.',
  'Ledger transactions and pending adjustments', 'Date')

DECLARE @prompts TABLE (Letter char(1), Name nvarchar(50), Prompt nvarchar(100), Control nvarchar(20),
  Type nvarchar(30), Dropdown nvarchar(50), HasAll bit, ShowCode bit)
INSERT INTO @prompts VALUES
  ('F', 'from', 'Date Range', 'DATE_RANGE', 'DATE_RANGE_START', NULL, 0, 0),
  ('T', 'to', 'Date Range', 'DATE_RANGE', 'DATE_RANGE_END', NULL, 0, 0),
  ('D', 'asof', 'As of', 'DATE', 'DATE', NULL, 0, 0),
  ('W', 'week', 'Week Ending', 'DATE', 'DATE', NULL, 0, 0),
  ('B', 'branch', 'Branch', 'DROP_DOWN', 'TEXT', 'BRANCH', 1, 0),
  ('S', 'status', 'Status', 'DROP_DOWN', 'TEXT', 'EMPLOYEESTATUS', 1, 0),
  ('U', 'user', 'User', 'DROP_DOWN', 'TEXT', 'USER', 1, 0),
  ('O', 'company', 'Company', 'DROP_DOWN', 'TEXT', 'COMPANY', 1, 0),
  ('X', 'checkbook', 'Checkbook', 'DROP_DOWN', 'TEXT', 'CHECKBOOK', 1, 0),
  ('A', 'state', 'State', 'DROP_DOWN', 'TEXT', 'STATE', 1, 0),
  ('N', 'department', 'Department', 'DROP_DOWN', 'TEXT', 'DEPARTMENT', 0, 1),
  ('C', 'customer', 'Customer', 'LOOK_UP', 'CUSTOMERKEY', 'CUSTOMERMASTER', 0, 0),
  ('E', 'employee', 'Employee', 'LOOK_UP', 'EMPLOYEEKEY', 'EMPLOYEEMASTER-LASTNAMEFIRST', 0, 0),
  ('V', 'vendor', 'Vendor', 'LOOK_UP', 'VENDORKEY', 'VENDORAFFILIATED', 0, 0),
  ('K', 'skill', 'Skill', 'LOOK_UP', 'SKILLKEY', 'IO_SKILL', 0, 0)

DELETE dbo.CFG_Report_Params WHERE Report_ID < 50000
DELETE dbo.CFG_Report_Group_Members WHERE REPORT_ID < 50000
DELETE dbo.CFG_Reports WHERE REPORT_ID < 50000
INSERT INTO dbo.CFG_Reports (REPORT_ID, REPORT_NUMBER, Title, Description, data_used, sorted_by, IS_BRANCH_SECURE,
  can_suppress_details, Is_DBF, product_code)
SELECT Id, Number, Title, Description, DataUsed, SortedBy, CASE WHEN Prompts LIKE '%B%' THEN 1 ELSE 0 END, CanSuppress,
  IsDbf, 'B'
FROM @reports
INSERT INTO dbo.CFG_Report_Group_Members (REPORT_ID, Group_ID) SELECT Id, GroupId FROM @reports
INSERT INTO dbo.CFG_Report_Params (Report_ID, parameter_number, sql_parameter_name, screen_prompt, CONTROL_TYPE,
  parameter_type, dropdown_type, dropdown_all, dropdown_show_code)
SELECT R.Id, N.Number, P.Name, P.Prompt, P.Control, P.Type, P.Dropdown, P.HasAll, P.ShowCode
FROM @reports R
JOIN (VALUES (1), (2), (3), (4)) N (Number) ON N.Number <= LEN(R.Prompts)
JOIN @prompts P ON P.Letter = SUBSTRING(R.Prompts, N.Number, 1)
GO
-- Each can be secured by its number.
UPDATE T SET Description = R.Title FROM dbo.SECURITY_OBJECT T JOIN dbo.CFG_Reports R ON R.REPORT_NUMBER = T.ObjectName
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType, Description)
SELECT REPORT_NUMBER, 'Report', Title
FROM dbo.CFG_Reports R
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = R.REPORT_NUMBER)
GO
