IF OBJECT_ID('dbo.CREDENTIAL_ALERTS', 'P') IS NOT NULL DROP PROCEDURE dbo.CREDENTIAL_ALERTS
GO
-- Gives the user to alert a task when the days before a credential's last day have begun, and again on that day if it is
-- wanted. For a user who has left, the employee's owner gets it. What ended more than a week ago is no news. The first
-- login of a day calls it.
CREATE PROCEDURE dbo.CREDENTIAL_ALERTS AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @today datetime, @count int, @last bigint
SET @today = CONVERT(datetime, CONVERT(char(8), GETDATE(), 112))
SELECT C.Employee_ID, C.Credential_ID, CASE WHEN U.Active = 0 THEN E.UserOwner ELSE C.UserToAlert END AS UserToAlert,
  CASE WHEN C.ExpirationDate < @today THEN 'Expired ' ELSE 'Expires ' END + dbo.fmt_date(C.ExpirationDate) + ': '
    + ISNULL(K.Description, C.Credential_ID) AS Subject,
  ROW_NUMBER() OVER (ORDER BY C.ExpirationDate, C.Employee_ID, C.Credential_ID) AS Number
INTO #alerts
FROM dbo.EmployeeCredentials C
JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID AND E.Status = '1'
LEFT JOIN dbo.CFG_UserProfile U ON U.User_ID = C.UserToAlert
LEFT JOIN dbo.IO_Credential K ON K.Code = C.Credential_ID
CROSS APPLY (SELECT MAX(T.Day) AS Day
  FROM (VALUES
    (CASE WHEN C.AlertDaysBeforeExpiration > 0 THEN DATEADD(day, -C.AlertDaysBeforeExpiration, C.ExpirationDate) END),
    (CASE WHEN C.AlertUponExpiration = 1 THEN C.ExpirationDate END)) T (Day)
  WHERE T.Day <= @today) D
WHERE C.UserToAlert > ''
  AND C.ExpirationDate >= DATEADD(day, -7, @today)
  AND D.Day > ISNULL(C.AlertedOn, 0)
SELECT @count = COUNT(*) FROM #alerts
IF @count = 0 RETURN
BEGIN TRANSACTION
UPDATE C SET AlertedOn = @today
FROM dbo.EmployeeCredentials C
JOIN #alerts A ON A.Employee_ID = C.Employee_ID AND A.Credential_ID = C.Credential_ID
UPDATE dbo.CFG_Sequence SET @last = LastValue = LastValue + @count WHERE SequenceName = 'Planner'
INSERT INTO dbo.Planner (PlannerKey, UserOwner, Subject, EventCode, DatetimeSuggested, IsTimeless, EmployeeKey)
SELECT RIGHT('0000000' + CONVERT(nvarchar(20), @last - @count + Number), 8), UserToAlert,
  Subject, 'FU', @today, 1, Employee_ID
FROM #alerts
COMMIT TRANSACTION
GO
