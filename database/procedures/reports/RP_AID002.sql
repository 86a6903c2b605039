IF OBJECT_ID('dbo.RP_AID002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AID002
GO
-- What proofing found in timecard batches, the worst first.
CREATE PROCEDURE dbo.RP_AID002 @batches nvarchar(2000) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT R.BatchKey, R.Severity,
  CASE R.Severity
    WHEN 'F' THEN 'Errors (the batch can''t be paid or billed)'
    WHEN 'W' THEN 'Warnings'
    ELSE 'Remarks'
  END AS Kind,
  E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Employee, RTRIM(R.EmployeeKey) AS EmployeeKey, T.WeekEnding,
  R.Message
FROM dbo.AID_BatchError R
JOIN dbo.AIM_Batch B ON B.BatchKey = R.BatchKey
LEFT JOIN dbo.AIM_Timecard T ON T.TimecardKey = R.TimecardKey
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = COALESCE(R.EmployeeKey, T.EmployeeKey)
WHERE ',' + REPLACE(@batches, ' ', '') + ',' LIKE '%,' + CONVERT(nvarchar(12), B.BatchKey) + ',%'
ORDER BY CASE R.Severity WHEN 'F' THEN 1 WHEN 'W' THEN 2 ELSE 3 END, R.BatchKey, E.Last_Name, E.First_Name, R.ErrorKey
GO
