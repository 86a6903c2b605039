IF OBJECT_ID('dbo.CREDENTIAL_ALERTS', 'P') IS NOT NULL DROP PROCEDURE dbo.CREDENTIAL_ALERTS
GO
-- Gives the user to alert a task when the days before a credential's last day have begun, and again on that day if it
-- is wanted. Where nobody is named, or a user who has left, somebody gets it who has to do with the employee. The first
-- login of a day calls it, and names the last day before on which there was one. What had ended a week before that is
-- no news.
CREATE PROCEDURE dbo.CREDENTIAL_ALERTS @since datetime = NULL AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @today datetime, @count int, @last bigint
SET @today = CONVERT(datetime, CONVERT(char(8), GETDATE(), 112))
IF @since IS NULL OR @since > @today SET @since = @today
-- What is still to be done goes on to the next day's list: its user may have been away, or it was a Sunday.
UPDATE P SET DatetimeSuggested = @today
FROM dbo.Planner P
JOIN dbo.EmployeeCredentials C ON C.Employee_ID = P.EmployeeKey
  AND P.Subject LIKE 'Expire_ ' + dbo.fmt_date(C.ExpirationDate) + ': %'
WHERE P.IsCompleted = 0 AND P.IsTimeless = 1 AND P.DatetimeSuggested = @since
  AND C.ExpirationDate >= DATEADD(day, -7, @today)

SELECT C.Employee_ID, C.Credential_ID, C.UserToAlert,
  CASE WHEN C.ExpirationDate < @today THEN 'Expired ' ELSE 'Expires ' END + dbo.fmt_date(C.ExpirationDate) + ': '
    + ISNULL(K.Description, C.Credential_ID) AS Subject,
  ROW_NUMBER() OVER (ORDER BY C.ExpirationDate, C.Employee_ID, C.Credential_ID) AS Number
INTO #alerts
FROM dbo.EmployeeCredentials C
JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID AND E.Status = '1'
LEFT JOIN dbo.IO_Credential K ON K.Code = C.Credential_ID
CROSS APPLY (SELECT MAX(T.Day) AS Day
  FROM (VALUES
    (CASE WHEN C.AlertDaysBeforeExpiration > 0 THEN DATEADD(day, -C.AlertDaysBeforeExpiration, C.ExpirationDate) END),
    (CASE WHEN C.AlertUponExpiration = 1 THEN C.ExpirationDate END)) T (Day)
  WHERE T.Day <= @today) D
WHERE C.ExpirationDate >= DATEADD(day, -7, @since)
  AND D.Day > ISNULL(C.AlertedOn, 0)
SELECT @count = COUNT(*) FROM #alerts
IF @count = 0 RETURN
-- Who has left was mostly the employee's owner as well: then it is who owns the order, or a colleague of the branch.
-- Where nobody works any more, an administrator learns that its people were left behind.
UPDATE A SET UserToAlert = W.UserKey
FROM #alerts A
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
CROSS APPLY (SELECT TOP 1 U.User_ID AS UserKey
  FROM (SELECT 1 AS Place, E.UserOwner AS UserKey
    UNION ALL
    SELECT 2, O.User_Owner
    FROM dbo.OrderAssignment J
    JOIN dbo.OrderMaster O ON O.Order_ID = J.Order_ID
    WHERE J.Employee_ID = E.Employee_ID AND J.End_Actual_Date IS NULL
    UNION ALL
    SELECT 3, B.UserOwner
    FROM dbo.EmployeeMaster B
    WHERE B.branch_id = E.branch_id
    UNION ALL
    SELECT 4, User_ID
    FROM dbo.CFG_UserProfile
    WHERE IsAdministrator = 1 AND User_ID <> 'SA') X
  JOIN dbo.CFG_UserProfile U ON U.User_ID = X.UserKey AND U.Active = 1
  ORDER BY X.Place, U.User_ID) W
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_UserProfile U WHERE U.User_ID = A.UserToAlert AND U.Active = 1)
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
