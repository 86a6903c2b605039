IF OBJECT_ID('dbo.EMPLOYEE_MERGE_ROWS', 'P') IS NOT NULL DROP PROCEDURE dbo.EMPLOYEE_MERGE_ROWS
GO
-- Takes over into a row on file (O) what that of a submission (N) says, for JexEM_MERGE_VELMORA:
--     UPDATE O SET Transportation = CASE WHEN N.Transportation > '' THEN N.Transportation ELSE O.Transportation END ...
-- An empty text or date says nothing, nor does a number or box that is as in every new row: then what is on file stays,
-- in columns that a table gets later, too. @same tells which rows are about the same thing, @lacking takes only what
-- the row on file doesn't say, @columns only these.
CREATE PROCEDURE dbo.EMPLOYEE_MERGE_ROWS @table sysname, @submission char(8), @employee char(8),
  @same nvarchar(400) = N'1 = 1', @lacking bit = 0, @columns nvarchar(1000) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @shifts nvarchar(200), @values nvarchar(max), @command nvarchar(max)
SET @shifts = 'Monday_Shift Tuesday_Shift Wednesday_Shift Thursday_Shift Friday_Shift Saturday_Shift Sunday_Shift'
SELECT COLUMN_NAME AS Name, CASE WHEN CHARACTER_MAXIMUM_LENGTH = -1 THEN 1 ELSE 0 END AS IsLong,
  'X.' + QUOTENAME(COLUMN_NAME)
    + CASE
        WHEN DATA_TYPE LIKE '%char' THEN ' > '''''
        WHEN DATA_TYPE LIKE '%date%' THEN ' IS NOT NULL'
        WHEN COLUMN_NAME LIKE '%Hours' AND CHARINDEX(REPLACE(COLUMN_NAME, 'Hours', '_Shift'), @shifts) > 0
          THEN ' <> 8 OR ' -- another shift has other hours
            + REPLACE('NULLIF(N.?, '''') <> O.?', '?', REPLACE(COLUMN_NAME, 'Hours', '_Shift'))
        ELSE ' <> 0'
      END AS Says
INTO #columns
FROM INFORMATION_SCHEMA.COLUMNS
WHERE TABLE_SCHEMA = 'dbo' AND TABLE_NAME = @table AND ORDINAL_POSITION > 1 AND COLUMN_NAME <> 'Employee_ID'
  AND (@columns IS NULL OR CHARINDEX(' ' + COLUMN_NAME + ' ', ' ' + @columns + ' ') > 0)
  -- An agency's own columns may be of a kind that nobody fills in.
  AND (DATA_TYPE LIKE '%char' OR DATA_TYPE LIKE '%date%' OR DATA_TYPE = 'bit' OR NUMERIC_PRECISION > 0)
  AND COLUMNPROPERTY(OBJECT_ID('dbo.' + @table), COLUMN_NAME, 'IsComputed') = 0
  AND COLUMNPROPERTY(OBJECT_ID('dbo.' + @table), COLUMN_NAME, 'IsIdentity') = 0
-- Some columns are one answer: they come together, or stay together, by what those in the second text say,
-- or any of them.
SELECT QUOTENAME(C.Name) AS Name, C.IsLong,
  COALESCE(STUFF(dbo.Joined((SELECT ' OR ' + Says
    FROM #columns
    WHERE CHARINDEX(' ' + Name + ' ', ' ' + COALESCE(T.ToldBy, T.Names) + ' ') > 0
    FOR XML PATH(''))), 1, 4, ''), C.Says) AS Says
INTO #answers
FROM #columns C
LEFT JOIN (VALUES
  ('Drug_Test_Taken_Date Drug_Test_Taken_Result Drug_Test_Comment IsDrugTestRequirementMet',
    'Drug_Test_Taken_Date Drug_Test_Taken_Result'),
  ('FBI_Date US_Security_Clearance FBI_Comment', 'FBI_Date US_Security_Clearance'),
  ('Conviction_Detail Conviction_City Conviction_State Conviction_Date IsNoPriorConvictionRequirementMet',
    'Conviction_Detail Conviction_Date'),
  ('Bond_Past_Bonding Bond_Date Bond_Comment', 'Bond_Past_Bonding Bond_Date'),
  ('Smoking_Acceptable Drug_Test_Response', 'Smoking_Acceptable Drug_Test_Response Lifting_Ability'),
  ('veteran_ofccp_post_service_medal veteran_ofccp_post_wartime_or_campaign veteran_ofccp_post_recently_separated '
    + 'veteran_ofccp_post_disabled veteran_ofccp_post_declined veteran_ofccp_post_not_protected', NULL),
  ('Wage_Required Salary_Required', NULL), ('WageDesired SalaryDesired', NULL),
  (@shifts, NULL), ('Overtime Layoff Student', 'Overtime Layoff Student ' + @shifts),
  ('Address1 Address2 City StateCode PostalCode PostalCodePlus County Country GeoLocationKey',
    'Address1 City PostalCode')) T (Names, ToldBy)
  ON CHARINDEX(' ' + C.Name + ' ', ' ' + T.Names + ' ') > 0
-- Of comments both stay: "No Sundays" doesn't cure a bad back.
SET @values = dbo.Joined((SELECT ', ' + Name + ' = CASE'
    + CASE
        WHEN @lacking = 1 THEN ' WHEN ' + REPLACE(Says, 'X.', 'O.') + ' THEN O.' + Name
        WHEN IsLong = 1 -- REPLACE looks for 4000 characters at most
          THEN REPLACE(' WHEN REPLACE(O.?, LEFT(N.?, 4000), '''') <> O.? THEN O.?'
            + ' WHEN O.? > '''' AND N.? > '''' AND REPLACE(N.?, LEFT(O.?, 4000), '''') = N.?'
            + ' THEN N.? + CHAR(13) + CHAR(10) + O.?', '?', Name)
        ELSE ''
      END
    + ' WHEN ' + REPLACE(Says, 'X.', 'N.') + ' THEN N.' + Name + ' ELSE O.' + Name + ' END'
  FROM #answers FOR XML PATH('')))
SET @command = N'UPDATE O SET ' + STUFF(@values, 1, 2, '') + N' FROM dbo.' + QUOTENAME(@table) + N' O JOIN dbo.'
  + QUOTENAME(@table) + N' N ON N.Employee_ID = @submission AND ' + @same + N' WHERE O.Employee_ID = @employee'
EXEC sp_executesql @command, N'@submission char(8), @employee char(8)', @submission, @employee
GO
DENY EXECUTE ON dbo.EMPLOYEE_MERGE_ROWS TO KORVEL_USER
GO
