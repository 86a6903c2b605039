-- What can be secured: every screen, and single commands. Groups decide what their members may do with each; a user
-- without a group may do nothing.
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType, Description)
SELECT ScreenID, 'Screen', Description FROM dbo.CFG_ScreenSequence S
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = S.ScreenID)
GO
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType)
SELECT ObjectName, 'Screen' FROM (VALUES
  ('AD06'), ('AD07'), ('AD21'), ('AG01'), ('AG05'), ('AP01'), ('AP02'), ('AP03'), ('AP04'), ('AP05'), ('AP06'), ('AP07'), ('AP08'), ('AP10'), ('AP11'), ('AP12'), ('AP13'),
  ('AR01'), ('AR03'), ('AR03EDIT'), ('AR04'), ('AR05'), ('BO01'), ('EC01'), ('EC02'), ('EC03'), ('EC04'), ('EC05'), ('EC06'), ('EC07'),
  ('EM35'), ('EM37'), ('EM38'), ('EX01'), ('EX02'), ('EX03'), ('EX07'), ('EX08'), ('EX11'), ('EX13'), ('EX14'), ('EX15'),
  ('EX16'), ('EX17'), ('EX18'), ('EX20'), ('EX21'), ('EX22'), ('EX23'), ('EX24'), ('EX25'), ('GL01'), ('GL02'), ('GL03'),
  ('GL04'), ('GL05'), ('GL06'), ('GL07'), ('GL08'), ('GL09'), ('GL10'), ('GL12'), ('GL13'), ('GL20'), ('GL21'), ('GL22'),
  ('GL23'), ('GL24'), ('GL25'), ('GL26'), ('GL27'), ('GL28'), ('GL29'), ('GL30'), ('GL40'), ('GL41'), ('GL42'), ('GL43'),
  ('GL80'), ('NP01'), ('OL02'), ('PEO01'), ('PEO02'), ('PEO03'), ('PEO04'), ('PEO05'), ('PEO06'), ('PEO07'), ('PEO08'), ('PEO09'), ('PEO20'), ('PM02'), ('PS02'), ('PW01'), ('PY01'), ('PY02'), ('TC08'), ('TC12'), ('TC13'), ('UMIS01'), ('VW10'),
  ('VW20'), ('VW21'), ('VW22'), ('VW23'), ('VW24'), ('VW25'), ('VW26'), ('VW27'), ('VW28'), ('VW29'), ('VW30'), ('VW31'),
  ('VW32'), ('VW33'), ('VW40'), ('VW41'), ('VW42'), ('VW43'), ('VW44'), ('VW45'), ('VW46'), ('VW47'), ('VW48'), ('VW49'),
  ('VW50'), ('VW82'), ('VW83'), ('WP01'), ('GLACCOUNTSEARCH')) V (ObjectName)
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = V.ObjectName)
GO
INSERT INTO dbo.SECURITY_OBJECT (ObjectName, ObjectType, Description)
SELECT ObjectName, 'Command', Description FROM (VALUES
  ('GRIDPRINT', 'Print grids'),
  ('SORTGRID', 'Sort grids by several columns'),
  ('ExportGrid', 'Export grids'),
  ('ExportQuillon', 'Export the candidates of a match'),
  ('ExportReport', 'Save reports as files'),
  ('MSWORD', 'Use the word processor'),
  ('OUTLOOK', 'Use the mail client'),
  ('PLANNER', 'See the calendars of other users'),
  ('DUPLICATEORDER', 'Duplicate orders'),
  ('CBP', 'Customer billing profile'),
  ('OM', 'Orders'),
  ('OA', 'Assignments'),
  ('AIM-TIMESLIP-STATUS', 'Change and approve timecard batches'),
  ('AP08-APPROVE-COMPUTERCHKBATCH', 'Approve batches of computer payments'),
  ('ApproveReceivablesBatch', 'Approve receivables batches'),
  ('ApproveTimecardInvoicing', 'Approve timecard batches for billing'),
  ('ApproveTimecardPayroll', 'Approve timecard batches for payroll'),
  ('ClearPayrollWorkTables', 'Reset payroll calculations'),
  ('ResetInvoiceCalculations', 'Reset invoice calculations'),
  ('ControlCenterGLTab', 'General ledger page of the back office'),
  ('ControlCenterPayablesTab', 'Payables page of the back office'),
  ('EM01-DELETE-EMPLOYEE', 'Delete employees'),
  ('EM01-DIRECTEDADD', 'Add employees with the wizard'),
  ('EM01-ONBOARDTAB', 'Onboarding page'),
  ('EM01-ONBOARDTAB-DOCUMENTTAB', 'Onboarding documents'),
  ('EM01-ONBOARDTAB-FIELDTAB', 'Onboarding fields'),
  ('EM01-ONBOARDTAB-RESETBUTTON', 'Reset an onboarding'),
  ('EM01-ONBOARDTAB-SUBMITBUTTON', 'Submit an onboarding'),
  ('EM13-COMPLY', 'Application: compliance'),
  ('EM13-CONTRACT', 'Application: contracts'),
  ('EM13-CRIME', 'Application: convictions'),
  ('EM27-CreateManualCheck', 'Write checks by hand'),
  ('EM36-PROCESSFILEMENU', 'Process onboarding files'),
  ('EX04-RUNACAPROCESS', 'Run the health-care summary'),
  ('EX04ARDELETE', 'Delete receivables batches'),
  ('GL02TRANSACTIONS', 'See what waits for the general ledger'),
  ('RemoveCompletedBatches', 'Remove completed batches'),
  ('UM09-CHANGE-USEROWNER', 'Change the owner of saved matches')) V (ObjectName, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT T WHERE T.ObjectName = V.ObjectName)
GO
INSERT INTO dbo.SECURITY_GROUP (Name, Description, DefaultAccess)
SELECT * FROM (VALUES
  ('(ALL)', 'May do everything', 0),
  ('(NONE)', 'May do nothing', 3)) V (Name, Description, DefaultAccess)
WHERE NOT EXISTS (SELECT * FROM dbo.SECURITY_GROUP T WHERE T.Name = V.Name)
GO
