-- Makes the procedure PR_TAX_FIGURES_TAKE, which brings the tax figures of a day into the tables that payroll and its
-- screens use. Its statements are put together from the columns that a table of figures has in common with the one it
-- fills: a new column needs nothing here. KeyPart: 1 for columns that tell what changes as a whole, 2 for one that
-- tells the rows of that apart.
SELECT V.Name, V.TableName, F.COLUMN_NAME AS Figure, T.COLUMN_NAME AS Field, F.ORDINAL_POSITION AS Place,
  CASE
    WHEN T.COLUMN_NAME IN ('DeductionKey', 'TableType', 'FilingStatus', 'WORKSITE', 'RESIDENCE', 'StateCode') THEN 1
    WHEN T.COLUMN_NAME = 'BracketAmount' THEN 2
    ELSE 0
  END AS KeyPart
INTO #field
FROM (VALUES ('STEPS', 'PR_DEDUCTION'), ('FILING', 'PR_DEDUCTION_FILING'), ('TABLE', 'PR_DEDUCTION_TABLE'),
    ('RECIPROCITY', 'PR_RECIPROCITY_STATE'), ('USFEDERAL', 'PR_TAX_GROUP'), ('USSTATE', 'PR_TAX_STATE'))
  V (Name, TableName)
JOIN INFORMATION_SCHEMA.COLUMNS F ON F.TABLE_SCHEMA = 'dbo' AND F.TABLE_NAME = 'PR_TAX_FIGURE_' + V.Name
LEFT JOIN (VALUES ('Filing', 'FilingStatus'), ('State', 'StateCode'),
    ('MOASDIRate', 'EmployerOASDIRate'), ('MOASDILimit', 'EmployerOASDILimit'),
    ('EOASDIRate', 'EmployeeOASDIRate'), ('EOASDILimit', 'EmployeeOASDILimit'),
    ('MEDICAREMRate', 'EmployerMEDRate'), ('MEDICAREMLimit', 'EmployerMEDLimit'),
    ('MEDICAREERate', 'EmployeeMEDRate'), ('MEDICAREELimit', 'EmployeeMEDLimit')) N (Figure, Field)
  ON N.Figure = F.COLUMN_NAME
JOIN INFORMATION_SCHEMA.COLUMNS T
  ON T.TABLE_SCHEMA = 'dbo' AND T.TABLE_NAME = V.TableName AND T.COLUMN_NAME = COALESCE(N.Field, F.COLUMN_NAME)
WHERE F.COLUMN_NAME <> 'Description50' -- what the agency calls a tax or a filing status is its own matter

-- What stands for what in the statements below. A new law replaces all rates of a company but the employer's own ones,
-- which come with the states' notices.
SELECT K.Name, M.Mark,
  CASE
    WHEN M.Text IS NULL THEN '1 = 1'
    WHEN M.Text LIKE ', %' THEN SUBSTRING(M.Text, 3, 8000)
    WHEN M.Text LIKE ' AND %' THEN SUBSTRING(M.Text, 6, 8000)
    WHEN M.Text LIKE ' + %' THEN SUBSTRING(M.Text, 4, 8000)
    ELSE M.Text
  END AS Text
INTO #mark
FROM (SELECT DISTINCT Name, TableName FROM #field) K
CROSS APPLY (
  SELECT N'{name}' AS Mark, CONVERT(nvarchar(max), K.Name) AS Text
  UNION ALL SELECT '{table}', 'dbo.' + K.TableName
  UNION ALL
  SELECT '{figures}', dbo.Joined((SELECT ', ' + F.Figure
    FROM #field F WHERE F.Name = K.Name ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{fields}', dbo.Joined((SELECT ', ' + F.Field
    FROM #field F WHERE F.Name = K.Name ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{figures as fields}', dbo.Joined((SELECT ', ' + F.Figure + ' AS ' + F.Field
    FROM #field F WHERE F.Name = K.Name ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{group}', ISNULL(dbo.Joined((SELECT ', ' + F.Field
    FROM #field F WHERE F.Name = K.Name AND F.KeyPart = 1 ORDER BY F.Place FOR XML PATH(''))), '(SELECT 1)')
  UNION ALL
  SELECT '{same group}', dbo.Joined((SELECT ' AND A.' + F.Field + ' = B.' + F.Field
    FROM #field F WHERE F.Name = K.Name AND F.KeyPart = 1 ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{same figures}', dbo.Joined((SELECT ' AND A.' + F.Figure + ' = B.' + F.Field
    FROM #field F WHERE F.Name = K.Name AND F.KeyPart = 1 ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{same row}', dbo.Joined((SELECT ' AND A.' + F.Field + ' = B.' + F.Field
    FROM #field F WHERE F.Name = K.Name AND F.KeyPart > 0 ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{changes}', dbo.Joined((SELECT ', ' + F.Field + ' = B.' + F.Field
    FROM #field F WHERE F.Name = K.Name AND F.KeyPart = 0 ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{new rates}', dbo.Joined((SELECT ', ' + F.Field
      + ' = CASE WHEN E.IsEmpty = 1 OR A.' + F.Field + ' = G.' + F.Field
      + CASE WHEN F.Field LIKE 'M%Rate' AND F.Field <> 'MFUTARate' THEN '' ELSE ' OR E.IsNewLaw = 1' END
      + ' THEN B.' + F.Field + ' ELSE A.' + F.Field + ' END'
    FROM #field F WHERE F.Name = K.Name AND F.KeyPart = 0 ORDER BY F.Place FOR XML PATH('')))
  UNION ALL
  SELECT '{all limits}', dbo.Joined((SELECT ' + ISNULL(A.' + F.Field + ', 0)'
    FROM #field F WHERE F.Name = K.Name AND F.Field LIKE '%Limit' ORDER BY F.Place FOR XML PATH('')))
  -- A tax that has ended is switched off, and one without steps has never been calculated.
  UNION ALL
  SELECT '{ended}', CASE K.Name WHEN 'STEPS' THEN 'UPDATE #now_STEPS SET IsActive = 0 WHERE DateTo < @date' ELSE '' END
  UNION ALL
  SELECT '{calculated}', CASE K.Name WHEN 'STEPS' THEN 'WHERE Step01 > ''''' ELSE '' END) M

DECLARE @valid nvarchar(max), @given nvarchar(max), @law nvarchar(max), @rates nvarchar(max), @all nvarchar(max),
  @mark nvarchar(30)
-- The figures of the day, and what the table got last (GIVEN). Of several for the same thing the latest one counts,
-- before the first day of all the earliest.
SET @valid = N'
SELECT {fields}, DateFrom, DateTo
INTO #now_{name}
FROM (SELECT *, RANK() OVER (PARTITION BY {group} ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END,
    ABS(DATEDIFF(day, DateFrom, @date)), CASE Origin WHEN ''OWN'' THEN 0 ELSE 1 END, Origin DESC) AS Place
  FROM (SELECT {figures as fields}, Origin, DateFrom, DateTo
    FROM dbo.PR_TAX_FIGURE_{name}
    WHERE Origin <> ''GIVEN'') F) V
WHERE Place = 1
SELECT {figures as fields}, ISNULL(DateFrom, ''20260101'') AS DateFrom, DateTo
INTO #given_{name}
FROM dbo.PR_TAX_FIGURE_{name}
WHERE Origin = ''GIVEN''
'
SET @given = N'
DELETE dbo.PR_TAX_FIGURE_{name} WHERE Origin = ''GIVEN''
INSERT INTO dbo.PR_TAX_FIGURE_{name} (Origin, {figures}, DateFrom, DateTo)
SELECT ''GIVEN'', {fields}, DateFrom, DateTo FROM #now_{name}
'
-- The law changes as a whole. What the agency has corrected since holds as long as the figure that it has corrected: it
-- becomes another figure of the same days (OWN).
SET @law = @valid + N'{ended}
IF EXISTS (SELECT {fields} FROM #now_{name} EXCEPT SELECT {fields} FROM #given_{name})
  OR EXISTS (SELECT {fields} FROM #given_{name} EXCEPT SELECT {fields} FROM #now_{name})
BEGIN
  SELECT {fields} INTO #used_{name} FROM {table} {calculated}
  SELECT DISTINCT {group}
  INTO #changed_{name}
  FROM ((SELECT {fields} FROM #used_{name} EXCEPT SELECT {fields} FROM #given_{name})
    UNION ALL (SELECT {fields} FROM #given_{name} EXCEPT SELECT {fields} FROM #used_{name})) C
  SELECT {fields}, D.DateFrom, D.DateTo
  INTO #own_{name}
  FROM #used_{name} A
  CROSS APPLY (SELECT TOP 1 B.DateFrom, B.DateTo FROM #given_{name} B WHERE {same group}) D
  WHERE EXISTS (SELECT * FROM #changed_{name} B WHERE {same group})
  DELETE A
  FROM dbo.PR_TAX_FIGURE_{name} A
  WHERE A.Origin = ''OWN'' AND EXISTS (SELECT * FROM #own_{name} B WHERE {same figures} AND A.DateFrom = B.DateFrom)
  INSERT INTO dbo.PR_TAX_FIGURE_{name} (Origin, {figures}, DateFrom, DateTo)
  SELECT ''OWN'', {fields}, DateFrom, DateTo FROM #own_{name}
  DELETE A
  FROM #now_{name} A
  WHERE EXISTS (SELECT * FROM #own_{name} B WHERE {same group} AND A.DateFrom = B.DateFrom)
  INSERT INTO #now_{name} ({fields}, DateFrom, DateTo)
  SELECT {fields}, DateFrom, DateTo
  FROM #own_{name} A
  WHERE NOT EXISTS (SELECT * FROM #now_{name} B WHERE {same group})

  DELETE A
  FROM {table} A
  WHERE EXISTS (SELECT * FROM #now_{name} B WHERE {same group})
    AND NOT EXISTS (SELECT * FROM #now_{name} B WHERE {same row})
  UPDATE A SET {changes} FROM {table} A JOIN #now_{name} B ON {same row}
  INSERT INTO {table} ({fields})
  SELECT {fields} FROM #now_{name} A WHERE NOT EXISTS (SELECT * FROM {table} B WHERE {same row})' + @given + N'END
'
-- Each company has rates of its own. Those that nobody has changed follow by themselves. The latest date stays: a late
-- payroll of December doesn't make January's law new once more.
SET @rates = @valid + N'UPDATE A SET {new rates}
FROM {table} A
JOIN #now_{name} B ON {same row}
OUTER APPLY (SELECT * FROM #given_{name} B WHERE {same row}) G
CROSS APPLY (SELECT CASE WHEN {all limits} = 0 THEN 1 ELSE 0 END AS IsEmpty,
  CASE WHEN B.DateFrom > G.DateFrom THEN 1 ELSE 0 END AS IsNewLaw) E' + @given + N'UPDATE A SET DateFrom = B.DateFrom
FROM dbo.PR_TAX_FIGURE_{name} A
JOIN #given_{name} B ON {same figures}
WHERE A.Origin = ''GIVEN'' AND B.DateFrom > A.DateFrom
'

SELECT DISTINCT Name, CASE WHEN Name LIKE 'US%' THEN @rates ELSE @law END AS Text INTO #statement FROM #field
WHILE EXISTS (SELECT * FROM #mark)
BEGIN
  SELECT @mark = MIN(Mark) FROM #mark
  UPDATE S SET Text = REPLACE(S.Text, M.Mark, M.Text)
  FROM #statement S
  JOIN #mark M ON M.Name = S.Name AND M.Mark = @mark
  DELETE #mark WHERE Mark = @mark
END
SET @all = N'CREATE PROCEDURE dbo.PR_TAX_FIGURES_TAKE @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION' + dbo.Joined((SELECT Text + '' FROM #statement ORDER BY Name FOR XML PATH('')))
  + N'COMMIT TRANSACTION'
IF OBJECT_ID('dbo.PR_TAX_FIGURES_TAKE', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_TAX_FIGURES_TAKE
EXEC (@all)
GO
