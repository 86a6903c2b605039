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
DECLARE @reports TABLE (Id int, Number nvarchar(20), GroupId int, Title nvarchar(100), Prompts nvarchar(10), CanSuppress bit, IsDbf bit, Description nvarchar(1000), DataUsed nvarchar(1000), SortedBy nvarchar(1000))
INSERT INTO @reports VALUES
  (101, 'EM001', 1, 'Employee List', 'BS', 0, 0, 'Who is on file: telephone, e-mail and city of each employee.', 'Employees of the branch with the chosen status', 'Branch, last name'),
  (102, 'EM002', 1, 'Available Employees', 'BK', 0, 0, 'Who can be sent to work: active employees without an assignment, and from when.', 'Availability and skills. A skill finds the finer ones below it too', 'Branch, first available date'),
  (103, 'EM003', 1, 'Expiring Credentials', 'FTB', 0, 0, 'Licences and certificates that run out in a period, while there is time to renew them.', 'Credentials of active employees', 'Expiration date'),
  (104, 'EM004', 1, 'New Hires', 'FTB', 0, 0, 'Who was hired in a period, and what came of it.', 'Hire dates of the payroll masters', 'Branch, hire date'),
  (105, 'LB001', 1, 'Mailing Labels', 'B', 0, 1, 'Address labels of active employees: three across, ten down on a Letter sheet.', 'Mailing addresses', 'Postal code, name'),
  (201, 'CM001', 2, 'Customers and Contacts', 'B', 0, 0, 'Each customer''s divisions with their contacts, telephones and e-mail addresses.', 'Active divisions and their contacts', 'Customer, division, contact'),
  (202, 'CM002', 2, 'Sales Calls by User', 'FTU', 0, 0, 'Whom each user has called or visited in a period, and what was said.', 'Call reports', 'User, date'),
  (203, 'CM003', 2, 'Customers without Orders', 'FTB', 0, 0, 'Customers who ordered nothing in a period, with their last order: whom to call.', 'Customers and orders', 'Branch, customer'),
  (301, 'OM001', 3, 'Open Orders', 'B', 0, 0, 'Orders that still need people: how many, by when, for whom.', 'Orders that are neither filled nor closed', 'Branch, start date'),
  (302, 'OM002', 3, 'Orders Taken and Filled', 'FTB', 0, 0, 'What was ordered in a period, and how much of it was filled.', 'Orders by the day on which they were taken', 'Branch, date'),
  (303, 'OA001', 3, 'Active Assignments', 'BC', 0, 0, 'Who works where today, since when and at which rates.', 'Assignments without an end', 'Branch, customer, employee'),
  (304, 'OA002', 3, 'Assignments Ending', 'FTB', 0, 0, 'Whose assignment ends soon: people to place again.', 'Estimated ends of open assignments', 'End date'),
  (305, 'OA003', 3, 'Ended Assignments by Reason', 'FTB', 0, 0, 'Why assignments have ended.', 'Assignments that ended in the period', 'Reason, date'),
  (401, 'TC001', 4, 'Missing Timecards', 'WB', 0, 0, 'Who worked in a week and has no timecard yet.', 'Assignments of the week without a timecard', 'Branch, customer, employee'),
  (402, 'PR001', 4, 'Payroll Register', 'FTO', 1, 0, 'Every check with its gross pay, taxes, deductions and net pay.', 'Checks by their date; void ones are left out', 'Company, check date, employee'),
  (403, 'PR002', 4, 'Check Register', 'FTX', 0, 0, 'The payroll checks of a checkbook by number, and which have been cashed.', 'Entries of the checkbooks', 'Checkbook, check number'),
  (404, 'PR003', 4, 'Taxes and Deductions', 'FTO', 1, 0, 'What was withheld from pay, and what the company owes on top of it.', 'Taxes and deductions of the checks', 'Company, payer, tax'),
  (405, 'PR004', 4, 'Earnings by Employee', 'FTE', 1, 0, 'Hours and pay of one employee, or of all.', 'Earnings of the checks', 'Employee, check date'),
  (406, 'PR005', 4, 'Workers'' Compensation', 'FTA', 1, 0, 'Pay and premium by state and code, for the insurer.', 'Earnings with their codes', 'State, code'),
  (501, 'AR001', 5, 'Invoice Register', 'FTB', 1, 0, 'The invoices of a period.', 'Invoices by their date', 'Branch, invoice'),
  (502, 'AR002', 5, 'Aged Receivables', 'DB', 1, 0, 'Who owes how much, and for how long.', 'Open documents on the day', 'Branch, customer, due date'),
  (503, 'AR003', 5, 'Payments Received', 'FT', 1, 0, 'Payments of customers and the invoices that they paid.', 'Payments by their date', 'Date, payment'),
  (504, 'AR004', 5, 'Sales Tax', 'FTB', 1, 0, 'Sales tax that was charged, by schedule.', 'Invoices by their date', 'Schedule, invoice'),
  (505, 'AR005', 5, 'Gross Profit by Customer', 'FTB', 1, 0, 'What each customer''s invoices brought beyond pay and its costs.', 'Invoice lines with the pay behind them', 'Branch, customer'),
  (601, 'AP001', 6, 'Open Payables', 'D', 1, 0, 'What the agency owes its vendors on a day.', 'Open documents of vendors', 'Vendor, due date'),
  (602, 'AP002', 6, 'Payments to Vendors', 'FTV', 1, 0, 'What was paid to one vendor, or to all.', 'Payments by their date', 'Vendor, date'),
  (701, 'GL001', 7, 'Trial Balance', 'D', 0, 0, 'The balance of every account on a day.', 'Ledger transactions', 'Corporation, account'),
  (702, 'GL003', 7, 'Account Transactions', 'FT', 1, 0, 'What moved on each account in a period.', 'Ledger transactions', 'Account, date'),
  (703, 'EXPACCSUM', 7, 'Accounting Summary', 'ND', 0, 0, 'What moved on a department''s accounts in the week that ends with a date, and what waits to be posted.', 'Ledger transactions and pending adjustments', 'Date')

DECLARE @prompts TABLE (Letter char(1), Name nvarchar(50), Prompt nvarchar(100), Control nvarchar(20), Type nvarchar(30), Dropdown nvarchar(50), HasAll bit, ShowCode bit)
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
INSERT INTO dbo.CFG_Reports (REPORT_ID, REPORT_NUMBER, Title, Description, data_used, sorted_by, IS_BRANCH_SECURE, can_suppress_details, Is_DBF, product_code)
SELECT Id, Number, Title, Description, DataUsed, SortedBy, CASE WHEN Prompts LIKE '%B%' THEN 1 ELSE 0 END, CanSuppress, IsDbf, 'B' FROM @reports
INSERT INTO dbo.CFG_Report_Group_Members (REPORT_ID, Group_ID) SELECT Id, GroupId FROM @reports
INSERT INTO dbo.CFG_Report_Params (Report_ID, parameter_number, sql_parameter_name, screen_prompt, CONTROL_TYPE, parameter_type, dropdown_type, dropdown_all, dropdown_show_code)
SELECT R.Id, N.Number, P.Name, P.Prompt, P.Control, P.Type, P.Dropdown, P.HasAll, P.ShowCode
FROM @reports R
JOIN (VALUES (1), (2), (3), (4)) N (Number) ON N.Number <= LEN(R.Prompts)
JOIN @prompts P ON P.Letter = SUBSTRING(R.Prompts, N.Number, 1)
GO
-- Each can be secured by its number.
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType, Description)
SELECT REPORT_NUMBER, 'Report', Title FROM dbo.CFG_Reports R WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = R.REPORT_NUMBER)
GO
