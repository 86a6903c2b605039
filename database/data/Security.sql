-- What can be secured: every screen but those that nobody could work without and the small dialogs that all share UT01,
-- and single commands. Groups decide what their members may do with each; a user without a group may do nothing.
SELECT * INTO #free FROM (VALUES
  ('UT01'), ('LG01'), ('MN01'), ('SP01'), ('SY01'), ('SY02'), ('UT04'), ('VW01'), ('VW21'),
  ('CBP'), ('OM'), ('OA')) V (ObjectName)
DELETE dbo.SECURITY_GROUP_OBJECT WHERE ObjectName IN (SELECT ObjectName FROM #free)
DELETE dbo.SECURITY_OBJECT WHERE ObjectName IN (SELECT ObjectName FROM #free)
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType, Description)
SELECT ScreenID, 'Screen', Description FROM dbo.CFG_ScreenSequence S
WHERE ScreenID NOT IN (SELECT ObjectName FROM #free)
  AND NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = S.ScreenID)
DROP TABLE #free
GO
-- These were open to everybody before they could be secured: groups that exist keep them.
SELECT * INTO #opened FROM (VALUES
  ('QUICKLOOKUP', 'Screen', 'Quick Lookup'),
  ('SNAPSHOT', 'Screen', 'Performance Snapshot')) V (ObjectName, ObjectType, Description) -- or 'Command'
DELETE #opened WHERE ObjectName IN (SELECT ObjectName FROM dbo.SECURITY_OBJECT)
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType, Description)
SELECT ObjectName, ObjectType, Description FROM #opened
INSERT INTO dbo.SECURITY_GROUP_OBJECT (GroupKey, ObjectName, AccessLevel)
SELECT G.GroupKey, O.ObjectName, 2
FROM dbo.SECURITY_GROUP G
CROSS JOIN #opened O
WHERE G.DefaultAccess = 3 AND G.Name <> '(NONE)'
DROP TABLE #opened
GO
SELECT * INTO #screens FROM (VALUES
  ('AD06', 'Manage Users'),
  ('AD07', 'Manage Security'),
  ('AD21', 'Manage System Tables'),
  ('AG01', 'Task List'),
  ('AG05', 'Calendar'),
  ('AP01', 'Payables Voucher'),
  ('AP02', 'Import Payroll Deductions'),
  ('AP03', 'Payables Inquiry'),
  ('AP04', 'Vendor Payment Address'),
  ('AP05', 'Create Computer Payments'),
  ('AP06', 'Manual Vendor Payment'),
  ('AP07', 'Apply Unapplied Documents'),
  ('AP08', 'Approve Payables Batches'),
  ('AP10', 'Print Computer Checks'),
  ('AP11', 'Select Computer Checks that were Printed Successfully'),
  ('AP12', 'Import Vendor Timecards'),
  ('AP13', 'Create ACH File for Vendors'),
  ('AR01', 'Receivable Summary'),
  ('AR03', 'Credit and Debit Memos'),
  ('AR03EDIT', 'Credit or Debit Memo Item'),
  ('AR04', 'Lockbox Import'),
  ('AR05', 'Lockbox Import - Harris'),
  ('BO01', 'Payroll and Accounting Manager'),
  ('EC01', 'Manage Wrenlow Settings'),
  ('EC02', 'Wrenlow Web Timecards'),
  ('EC03', 'Job Posting'),
  ('EC04', 'Web Timecards - Approved'),
  ('EC05', 'Web Timecards - Pending Supervisor Approval'),
  ('EC06', 'Web Timecards - Rejected'),
  ('EC07', 'Web Timecards - Editing'),
  ('EM35', N'Résumé Import'),
  ('EM37', 'Employee State Taxes'),
  ('EM38', 'Employee Local Taxes'),
  ('EX01', 'Build Invoices'),
  ('EX02', 'Invoice Preview'),
  ('EX03', 'Open Payroll Period'),
  ('EX07', 'Brevane Tax Filing Status'),
  ('EX08', 'Brevane Tax Table'),
  ('EX11', 'State Tax Setup'),
  ('EX13', 'Reprint or Void Check Batches'),
  ('EX14', 'Positive Pay'),
  ('EX15', 'Create Direct Deposit File'),
  ('EX16', 'Tax and Payroll Reporting'),
  ('EX17', 'Print Statements'),
  ('EX18', 'Convert to Manual Checks'),
  ('EX20', 'Year End - Clear Arrears'),
  ('EX21', 'Year End - Duplicate SSN'),
  ('EX22', 'Move Check History'),
  ('EX23', 'Export Data to Great Plains'),
  ('EX24', 'Payroll Tax Group Setup'),
  ('EX25', 'Manage Departments'),
  ('GL01', 'General Ledger Pending Batch'),
  ('GL02', 'Import GL Transactions'),
  ('GL03', 'Close Fiscal Year'),
  ('GL04', 'GL Journal Entry'),
  ('GL05', 'General Ledger Transaction'),
  ('GL06', 'Set Status of GL Batches'),
  ('GL07', 'New General Ledger Batch'),
  ('GL08', 'New General Ledger Journal Entry'),
  ('GL09', 'New General Ledger Fiscal Year'),
  ('GL10', 'Override Default General Ledger Account'),
  ('GL12', 'Approve GL Batches for Posting'),
  ('GL13', 'Post Batches to GL'),
  ('GL20', 'Deposit Approved Payments'),
  ('GL21', 'Checkbook Register'),
  ('GL22', 'Checkbook Register Entry'),
  ('GL23', 'Split Details'),
  ('GL24', 'Checkbook Register Split'),
  ('GL25', 'Void Checkbook Entry'),
  ('GL26', 'Reconcile Checkbook - Select Checkbook'),
  ('GL27', 'Reconcile Checkbook Detail'),
  ('GL28', 'Reconcile Checkbook - Import File'),
  ('GL29', 'New Checkbook Category'),
  ('GL30', 'Create Checkbook Categories From GL Accounts'),
  ('GL40', 'BAI File Import'),
  ('GL41', 'Delete BAI Import File'),
  ('GL42', 'Move Checkbook Entries'),
  ('GL43', 'Import File into Checkbook Register'),
  ('GL80', 'General Ledger Configuration'),
  ('NP01', 'Create Tax Credit Export Files'),
  ('OL02', 'Export Contacts to Outlook'),
  ('PEO01', 'Accounting Summary Adjustment'),
  ('PEO02', 'Adjustment Summary Report Adjustments'),
  ('PEO03', 'Reserve Transfer'),
  ('PEO04', 'Accounting Summary Check Request'),
  ('PEO05', 'Accounting Summary Report'),
  ('PEO06', 'Master Reserve Lines'),
  ('PEO07', 'Client Reserve Line Setup'),
  ('PEO08', 'Standard Adjustment Comments'),
  ('PEO09', 'Accounting Summary Adjustment Reasons'),
  ('PEO20', 'Transfer Lockbox Payment'),
  ('PM02', 'Print Assignment Merit'),
  ('PS02', 'Print Employee Satisfaction'),
  ('PW01', 'Change Password'),
  ('PY01', 'Payment Batches'),
  ('PY02', 'Payment'),
  ('TC08', 'Expected Timecards'),
  ('TC12', 'Timecard Import - ZozuDudid Payslip'),
  ('TC13', 'ZozuDudid Payslip Lines'),
  ('UMIS01', 'Call-Em-All and InstaStaff'),
  ('VW10', 'List Contact Sales Call Reports'),
  ('VW20', 'List Customer Competitors'),
  ('VW22', 'List Customer Assignments'),
  ('VW23', 'List Customer Billing Profiles'),
  ('VW24', 'List Customer Contacts'),
  ('VW25', 'List Customer Sales Call Reports'),
  ('VW26', 'List Customer Credit Details'),
  ('VW27', 'List Customer Divisions'),
  ('VW28', 'List Customer Temp Orders'),
  ('VW29', 'List Customer Worksite Supplements'),
  ('VW30', 'List Customer Assignment Merit'),
  ('VW31', 'List Customer Employee Satisfaction'),
  ('VW32', 'List Customer Career Orders'),
  ('VW40', 'List Division Projects'),
  ('VW41', 'List Division Contacts'),
  ('VW42', 'List Division Sales Call Reports'),
  ('VW43', 'List Division Assignment Merit'),
  ('VW44', 'List Division Employee Satisfaction'),
  ('VW45', 'List Division Worksite Supplements'),
  ('VW46', 'List Division Target DOTs'),
  ('VW47', 'List Division Target Skills'),
  ('VW48', 'List Division Assignments'),
  ('VW49', 'List Division Career Orders'),
  ('VW50', 'List Division Temp Orders'),
  ('VW82', 'List Customer Assignment Requirements'),
  ('VW83', 'List Division Assignment Requirements'),
  ('WP01', 'Publish Orders to the Web'),
  ('GLACCOUNTSEARCH', 'General Ledger Account Search')) V (ObjectName, Description)
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType)
SELECT ObjectName, 'Screen'
FROM #screens S
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = S.ObjectName)
UPDATE T SET Description = S.Description
FROM dbo.SECURITY_OBJECT T
JOIN #screens S ON S.ObjectName = T.ObjectName
WHERE T.Description IS NULL
UPDATE dbo.SECURITY_OBJECT SET Description = 'Letters and Email to Groups' WHERE ObjectName = 'UT06'
DROP TABLE #screens
GO
SELECT * INTO #commands FROM (VALUES
  ('GRIDPRINT', 'Print grids'),
  ('SORTGRID', 'Sort grids by several columns'),
  ('ExportGrid', 'Export grids'),
  ('ExportQuillon', 'Export Quillon candidates'),
  ('ExportReport', 'Save reports as files'),
  ('MSWORD', 'Use the word processor'),
  ('OUTLOOK', 'Use the mail program'),
  ('PLANNER', 'View other users'' calendars'),
  ('DUPLICATEORDER', 'Duplicate orders'),
  ('AIM-TIMESLIP-STATUS', 'Change and approve timecard batches'),
  ('AP08-APPROVE-COMPUTERCHKBATCH', 'Approve computer payment batches'),
  ('ApproveReceivablesBatch', 'Approve receivables batches'),
  ('ApproveTimecardInvoicing', 'Approve timecard batches for billing'),
  ('ApproveTimecardPayroll', 'Approve timecard batches for payroll'),
  ('ClearPayrollWorkTables', 'Reset payroll calculations'),
  ('ResetInvoiceCalculations', 'Reset invoice calculations'),
  ('ControlCenterGLTab', 'General Ledger tab of the Payroll and Accounting Manager'),
  ('ControlCenterPayablesTab', 'Payables tab of the Payroll and Accounting Manager'),
  ('EM01-DELETE-EMPLOYEE', 'Delete employees'),
  ('EM01-DIRECTEDADD', 'Add employees with Directed Add'),
  ('EM01-ONBOARDTAB', 'Onboarding tab'),
  ('EM01-ONBOARDTAB-DOCUMENTTAB', 'Onboarding documents'),
  ('EM01-ONBOARDTAB-FIELDTAB', 'Onboarding fields'),
  ('EM01-ONBOARDTAB-RESETBUTTON', 'Reset onboarding'),
  ('EM01-ONBOARDTAB-SUBMITBUTTON', 'Submit onboarding'),
  ('EM13-COMPLY', 'Application: compliance'),
  ('EM13-CONTRACT', 'Application: contracts'),
  ('EM13-CRIME', 'Application: convictions'),
  ('EM27-CreateManualCheck', 'Create manual checks'),
  ('EM36-PROCESSFILEMENU', 'Process onboarding files'),
  ('EX04-RUNACAPROCESS', 'Run the health care summary'),
  ('EX04ARDELETE', 'Delete receivables batches'),
  ('GL02TRANSACTIONS', 'View transactions waiting for the general ledger'),
  ('RemoveCompletedBatches', 'Remove completed batches'),
  ('UM09-CHANGE-USEROWNER', 'Change the owner of saved Quillones')) V (ObjectName, Description)
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType)
SELECT ObjectName, 'Command' FROM #commands C
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = C.ObjectName)
UPDATE T SET Description = C.Description FROM dbo.SECURITY_OBJECT T JOIN #commands C ON C.ObjectName = T.ObjectName
DROP TABLE #commands
GO
INSERT INTO dbo.SECURITY_GROUP (Name, Description, DefaultAccess)
SELECT * FROM (VALUES
  ('(ALL)', 'Full access', 0),
  ('(NONE)', 'No access', 3)) V (Name, Description, DefaultAccess)
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_GROUP T WHERE T.Name = V.Name)
GO
