-- The audit trail of what belongs to a record and decides where money goes: further bank accounts, taxes and deductions
-- of an employee, payment addresses of a vendor. What is added or deleted is told by the fields that say something.
DECLARE @table nvarchar(50), @same nvarchar(300), @fields nvarchar(max), @trigger nvarchar(max)
CREATE TABLE #audited (
  TableName nvarchar(50) COLLATE DATABASE_DEFAULT NOT NULL,
  Owner nvarchar(30) COLLATE DATABASE_DEFAULT NOT NULL,
  Context char(2) COLLATE DATABASE_DEFAULT NOT NULL,
  Payroll char(1) COLLATE DATABASE_DEFAULT NOT NULL,
  Name nvarchar(50) COLLATE DATABASE_DEFAULT NOT NULL,
  Keys nvarchar(100) COLLATE DATABASE_DEFAULT NOT NULL -- that tell a row from the record's others
)
INSERT INTO #audited
VALUES ('EmployeeDirectDepositSupplemental', 'Employee_ID', 'EM', '1', '''Additional Account''', 'DirectDepositKey'),
  ('PR_DEDUCTION_EMPLOYEE', 'EmployeeKey', 'EM', '1', 'X.DeductionKey', 'PRTaxGroupKey,DeductionKey'),
  ('EmployeePRState', 'EMPLOYEE_ID', 'EM', '1', 'X.StateCode', 'StateCode,DeductionKey,GNIS'),
  ('EmployeePRLocal', 'EMPLOYEE_ID', 'EM', '1', 'X.LocalCode', 'LocalCode,GNIS'),
  ('Address', 'Vendor_ID', 'AV', '0', '''Payment Address''', 'address_id')
WHILE EXISTS (SELECT * FROM #audited)
BEGIN
  SELECT TOP 1 @table = TableName FROM #audited
  SELECT C.name, ',' + P.Keys + ',' AS Keys, dbo.AuditedText(C.name, T.name) AS Value
  INTO #columns
  FROM #audited P
  JOIN syscolumns C ON C.id = OBJECT_ID('dbo.' + P.TableName)
  JOIN systypes T ON T.xusertype = C.xusertype
  WHERE P.TableName = @table AND C.name <> P.Owner AND C.name NOT LIKE '%Checked'
    AND C.name <> 'FormerCheckKey'
  SET @fields = dbo.Joined((SELECT ',(''' + dbo.FieldTitle(name) + ''',' + Value + ',' + REPLACE(Value, 'D.[', 'I.[')
      + ',CASE WHEN D.[' + name + ']<>I.[' + name + '] THEN 1 END)'
    FROM #columns
    WHERE Keys NOT LIKE '%,' + name + ',%'
    FOR XML PATH('')))
  SELECT @same = 'X.' + Owner + ' = K.' + Owner
    + dbo.Joined((SELECT ' AND X.' + name + ' = K.' + name
      FROM #columns
      WHERE Keys LIKE '%,' + name + ',%'
      FOR XML PATH('')))
  FROM #audited
  WHERE TableName = @table
  SELECT @trigger = N'CREATE TRIGGER dbo.' + @table + N'_Audit ON dbo.' + @table + N' FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, IsPayrollRelated, ChangeUser)
SELECT ''' + Context + N''', ISNULL(I.' + Owner + N', D.' + Owner + N'), RTRIM(ISNULL(' + REPLACE(Name, 'X.', 'I.')
    + N', ' + REPLACE(Name, 'X.', 'D.') + N')) + '': '' + V.Field, V.OldValue, V.NewValue, ' + Payroll
    + N', dbo.CurrentUserKey()
FROM (SELECT ' + Owner + N', ' + Keys + N' FROM inserted UNION SELECT ' + Owner + N', ' + Keys + N' FROM deleted) K
LEFT JOIN inserted I ON ' + REPLACE(@same, 'X.', 'I.') + N'
LEFT JOIN deleted D ON ' + REPLACE(@same, 'X.', 'D.') + N'
CROSS APPLY (VALUES ' + SUBSTRING(@fields, 2, LEN(@fields)) + N') V (Field, OldValue, NewValue, IsOther)
WHERE ISNULL(I.' + Owner + N', D.' + Owner + N') IS NOT NULL
  AND (V.IsOther = 1 OR ISNULL(V.OldValue, '''') <> ISNULL(V.NewValue, '''')
    AND (I.' + Owner + N' = D.' + Owner + N' OR COALESCE(V.OldValue, V.NewValue) LIKE ''%[^0.]%''
      AND COALESCE(V.OldValue, V.NewValue) <> ''No''))'
  FROM #audited
  WHERE TableName = @table
  IF OBJECT_ID('dbo.' + @table + '_Audit', 'TR') IS NOT NULL EXEC ('DROP TRIGGER dbo.' + @table + '_Audit')
  EXEC (@trigger)
  DROP TABLE #columns
  DELETE #audited WHERE TableName = @table
END
GO
