IF OBJECT_ID('dbo.PR_OPEN_PERIOD', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_OPEN_PERIOD
GO
-- Makes the standing deductions of some frequencies due: the next payroll run takes them. The types come as 'W','B'.
-- Its two messages in BATCH_LOG tell when a type was released last. The answer is how many became due.
CREATE PROCEDURE dbo.PR_OPEN_PERIOD @WeekEndingDate datetime, @PeriodTypes nvarchar(100) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @run int, @due int
BEGIN TRANSACTION
INSERT INTO dbo.PR_DEDUCTION_EMPLOYEE_PENDING (EmployeeKey, DeductionKey, PRTaxGroupKey, Origin, Frequency, Weekending,
  Amount, Comment50, IsTrackArrears, AP_VENDOR_ID, AP_VENDOR_REFERENCE)
SELECT S.EmployeeKey, S.DeductionKey, S.PRTaxGroupKey, 'P', S.Frequency, @WeekEndingDate,
  CASE WHEN S.Level01Amount <> 0 THEN S.Level01Amount ELSE S.Level01Percent END,
  S.Comment50, S.IsTrackArrears, S.APVENDORKEY, S.APREFERENCE
FROM dbo.PR_DEDUCTION_EMPLOYEE S
JOIN dbo.EmployeeMaster E ON E.Employee_ID = S.EmployeeKey AND E.Status = '1'
WHERE S.IsActive = 1
  AND S.Frequency IN ('W', 'M', 'B', 'S', 'Q', 'Y')
  AND @PeriodTypes LIKE '%''' + S.Frequency + '''%'
  AND @WeekEndingDate >= ISNULL(S.DateBegin, @WeekEndingDate)
  AND @WeekEndingDate < DATEADD(day, 1, ISNULL(S.DateEnd, @WeekEndingDate))
SET @due = @@ROWCOUNT
SELECT @run = ISNULL(MAX(BatchKey), 0) + 1 FROM dbo.BATCH_LOG WHERE Source = 'PR_OPEN_PERIOD'
INSERT INTO dbo.BATCH_LOG (BatchKey, Source, Message) VALUES (@run, 'PR_OPEN_PERIOD',
  '@WeekEndingDate = ' + CONVERT(char(10), @WeekEndingDate, 101)),
  (@run, 'PR_OPEN_PERIOD', '@PeriodTypes = ' + @PeriodTypes)
COMMIT TRANSACTION
SELECT @due AS Due
GO
