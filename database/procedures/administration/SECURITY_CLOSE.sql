IF OBJECT_ID('dbo.SECURITY_CLOSE', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_CLOSE
GO
-- Closes pay and books to the roles that have no right to them, by other programs too. The database tool calls it after
-- each change: an object that is made anew has lost what was denied. Procedures belong to the area of their folder.
CREATE PROCEDURE dbo.SECURITY_CLOSE AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @deny nvarchar(max), @table sysname, @command nvarchar(400)
CREATE TABLE #closed (
  Role nvarchar(20) COLLATE DATABASE_DEFAULT NOT NULL,
  Name nvarchar(100) COLLATE DATABASE_DEFAULT NOT NULL -- a pattern
)
INSERT INTO #closed (Role, Name)
VALUES ('KORVEL_NOPAY', 'EmployeePRMaster'), ('KORVEL_NOPAY', 'EmployeePRState'), ('KORVEL_NOPAY', 'EmployeePRLocal'),
  ('KORVEL_NOPAY', 'EmployeeDirectDepositSupplemental'), ('KORVEL_NOPAY', 'PR[_]DEDUCTION[_]EMPLOYEE'),
  ('KORVEL_NOPAY', 'PAYROLL[_]EMPLOYEE%'), ('KORVEL_NOPAY', 'PRHist%'), ('KORVEL_NOPAY', 'PRVACSIC'),
  ('KORVEL_NOPAY', 'PR[_]DEDUCTION[_]EMPLOYEE[_]ARREARS'), ('KORVEL_NOPAY', 'PR[_]GREENSHADES[_]EMPLOYEE'),
  ('KORVEL_NOPAY', 'PR[_]HEALTH[_]COST'), ('KORVEL_NOPAY', 'PR[_]WORK[_]%'), ('KORVEL_NOPAY', 'ZozuDudidPayslip'),
  ('KORVEL_NOPAY', 'AP[_]OWED[_]DEDUCTION'), ('KORVEL_NOPAY', 'RP[_]PR00%'), ('KORVEL_NOPAY', 'RP[_]CHECK%'),
  ('KORVEL_NOPAY', 'PaidFor'), ('KORVEL_NOBOOKS', 'PaidFor'),
  ('KORVEL_NOBOOKS', 'ACH[_]FILE'), ('KORVEL_NOBOOKS', 'POSITIVE[_]PAY[_]CHECK'), ('KORVEL_NOBOOKS', 'VENDORACH'),
  ('KORVEL_NOBOOKS', 'AP[_]APPLY'), ('KORVEL_NOBOOKS', 'AP[_]DOCUMENT'), ('KORVEL_NOBOOKS', 'AP[_]DOCUMENT[_]DETAIL'),
  ('KORVEL_NOBOOKS', 'AP[_]OWED%'), ('KORVEL_NOBOOKS', 'AP[_]PENDING%'),
  ('KORVEL_NOBOOKS', 'AR[_]APPLY%'), ('KORVEL_NOBOOKS', 'AR[_]%[_]SUMMARY'), ('KORVEL_NOBOOKS', 'AR[_]DOCUMENT%'),
  ('KORVEL_NOBOOKS', 'AR[_]INVOICE'), ('KORVEL_NOBOOKS', 'AR[_]INVOICE[_]DETAIL'), ('KORVEL_NOBOOKS', 'AR[_]PAYMENT'),
  ('KORVEL_NOBOOKS', 'AR[_]PENDING%'), ('KORVEL_NOBOOKS', 'V[_]Invoice'), ('KORVEL_NOBOOKS', 'RPT[_]INVOICE'),
  ('KORVEL_NOBOOKS', 'BAI[_]IMPORT%'), ('KORVEL_NOBOOKS', 'IMPORT[_]LOCKBOX'), ('KORVEL_NOBOOKS', 'REGISTER[_]%'),
  ('KORVEL_NOBOOKS', 'GL[_]BATCH'), ('KORVEL_NOBOOKS', 'GL[_]CHECKBOOK'), ('KORVEL_NOBOOKS', 'GL[_]CHECKBOOK[_]DD'),
  ('KORVEL_NOBOOKS', 'GL[_]CHECKBOOK[_]PC'), ('KORVEL_NOBOOKS', 'GL[_]CHECKBOOK[_]REGISTER%'),
  ('KORVEL_NOBOOKS', 'GL[_]JOURNAL'), ('KORVEL_NOBOOKS', 'GL[_]PENDING%'), ('KORVEL_NOBOOKS', 'GL[_]SUBLEDGER'),
  ('KORVEL_NOBOOKS', 'GL[_]TRANSACTION'), ('KORVEL_NOBOOKS', 'LEDGER[_]EVENT'),
  ('KORVEL_NOBOOKS', 'RP[_]AP%'), ('KORVEL_NOBOOKS', 'RP[_]AR%'), ('KORVEL_NOBOOKS', 'RP[_]GL%'),
  ('KORVEL_NOBOOKS', 'RP[_]EXP%')

SELECT DISTINCT C.Role, O.name AS Name, RTRIM(O.type) AS Type INTO #objects
FROM sysobjects O JOIN #closed C ON O.name LIKE C.Name
WHERE O.type IN ('U', 'V', 'P', 'IF') AND O.name <> 'PRHISTEMPLOYEE' -- it tells no more than who was ever paid
INSERT INTO #objects (Role, Name, Type)
SELECT CASE WHEN S.ScriptName LIKE 'procedures/payroll/%' OR S.ScriptName LIKE 'procedures/exports/%'
            THEN 'KORVEL_NOPAY' ELSE 'KORVEL_NOBOOKS' END, O.name, 'P'
FROM dbo.CFG_AppliedScript S
  JOIN sysobjects O ON O.type = 'P' AND S.ScriptName LIKE 'procedures/%/' + REPLACE(O.name, '_', '[_]') + '.sql'
WHERE (S.ScriptName LIKE 'procedures/payroll/%' OR S.ScriptName LIKE 'procedures/exports/%'
    OR S.ScriptName LIKE 'procedures/ledger/%' OR S.ScriptName LIKE 'procedures/payables/%'
    OR S.ScriptName LIKE 'procedures/receivables/%')
  AND (O.name = 'GRID_LIST_WORK_CHECKS' OR O.name NOT LIKE 'GRID[_]LIST[_]%') -- codes and rates: nobody's pay
  AND O.name NOT LIKE 'GRID[_]SETUP[_]%' AND O.name NOT IN ('GRID_TAXTABLE', 'CopyJobBillRate')
  AND OBJECT_DEFINITION(O.id) NOT LIKE '%dbo.MaySeePay(%' -- these ask themselves

SET @deny = dbo.Joined((SELECT ' DENY ' + CASE WHEN Type = 'P' THEN 'EXECUTE' ELSE 'SELECT, INSERT, UPDATE, DELETE' END
    + ' ON dbo.' + QUOTENAME(Name) + ' TO ' + Role
  FROM #objects FOR XML PATH('')))
EXEC (@deny)

-- What new employees begin with. Made anew each time: a view doesn't notice that its table has got another column.
SELECT name, CASE WHEN name LIKE 'PR[_]%' THEN 'EmployeeKey' ELSE 'Employee_ID' END AS Employee
INTO #begun
FROM sysobjects
WHERE type = 'U'
  AND name IN ('EmployeePRMaster', 'EmployeePRState', 'EmployeePRLocal', 'EmployeeDirectDepositSupplemental',
    'PR_DEDUCTION_EMPLOYEE', 'PR_GREENSHADES_EMPLOYEE')
WHILE EXISTS (SELECT * FROM #begun)
BEGIN
  SELECT TOP 1 @table = name, @command = 'CREATE VIEW hiring.' + name + ' AS SELECT T.* FROM dbo.' + name
    + ' T WHERE dbo.MaySeePay(T.' + Employee + ') = 1'
    + CASE name WHEN 'EmployeePRMaster' THEN '' ELSE ' WITH CHECK OPTION' END -- the master is stamped after the change
  FROM #begun
  IF OBJECT_ID('hiring.' + @table) IS NOT NULL EXEC ('DROP VIEW hiring.' + @table)
  EXEC (@command)
  DELETE #begun WHERE name = @table
END
GO
