-- Makes a trigger for each kind of record that writes down every changed field, whoever changes it and how. Long texts
-- and what the program works out itself are left out. RecordParts has what belongs to a record.
DECLARE @table nvarchar(50), @key nvarchar(30), @context char(2), @payroll char(1), @column nvarchar(100),
  @type nvarchar(30), @old nvarchar(300), @new nvarchar(300), @trigger nvarchar(max), @number int
CREATE TABLE #kinds (TableName nvarchar(50), KeyName nvarchar(30), Context char(2), Payroll char(1))
INSERT INTO #kinds
VALUES ('EmployeeMaster', 'Employee_ID', 'EM', '0'), ('EmployeePRMaster', 'Employee_ID', 'EM', '1'),
  ('CustomerMaster', 'Customer_ID', 'CM', '0'), ('CustomerBillingProfile', 'BillingProfileKey', 'BP', '0'),
  ('DivisionMaster', 'Division_ID', 'DV', '0'), ('ContactMaster', 'Contact_ID', 'CT', '0'),
  ('VendorAffiliated', 'Vendor_ID', 'AV', '0'), ('OrderMaster', 'Order_ID', 'OM', '0'),
  ('OrderCareer', 'Order_ID', 'OM', '0'), ('OrderAssignment', 'Assignment_ID', 'OA', '0'),
  ('PR_TAX_GROUP', 'PRTaxGroupKey', 'PR', '0'), ('GL_DEPARTMENT', 'Department', 'DP', '0')
WHILE EXISTS (SELECT * FROM #kinds)
BEGIN
  SELECT TOP 1 @table = TableName, @key = KeyName, @context = Context, @payroll = Payroll FROM #kinds
  SELECT C.colid, C.name, T.name AS type INTO #columns
  FROM syscolumns C JOIN systypes T ON T.xusertype = C.xusertype
  WHERE C.id = OBJECT_ID('dbo.' + @table) AND C.name <> @key
    AND T.name NOT IN ('text', 'ntext', 'image', 'varbinary', 'timestamp')
    AND C.name NOT LIKE 'Create%' AND C.name NOT LIKE 'Modify%' AND C.name NOT LIKE 'CALC[_]%'
    AND C.name NOT LIKE '%[_]Count'
  SET @trigger = N'CREATE TRIGGER dbo.' + @table + N'_Audit ON dbo.' + @table + N' FOR UPDATE AS SET NOCOUNT ON '
  WHILE EXISTS (SELECT * FROM #columns)
  BEGIN
    SELECT TOP 1 @number = colid, @column = name, @type = type FROM #columns ORDER BY colid
    SET @old = dbo.AuditedText(@column, @type)
    SET @new = REPLACE(@old, 'D.[', 'I.[')
    SET @trigger = @trigger + N'IF UPDATE([' + @column +
      N']) INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, IsPayrollRelated, ChangeUser) '
      + N'SELECT ''' + @context + N''', I.' + @key + N', '''
      + dbo.FieldTitle(@column) + N''', ' + @old + N', ' + @new + N', ' + @payroll +
      N', dbo.CurrentUserKey() FROM inserted I JOIN deleted D ON D.' + @key + N' = I.' + @key
      + N' WHERE I.[' + @column + N'] <> D.[' + @column + N'] OR I.[' + @column + N'] IS NULL AND D.[' + @column +
      N'] IS NOT NULL OR I.[' + @column + N'] IS NOT NULL AND D.[' + @column + N'] IS NULL '
    DELETE #columns WHERE colid = @number
  END
  DROP TABLE #columns
  IF OBJECT_ID('dbo.' + @table + '_Audit', 'TR') IS NOT NULL EXEC ('DROP TRIGGER dbo.' + @table + '_Audit')
  EXEC (@trigger)
  DELETE #kinds WHERE TableName = @table
END
GO
