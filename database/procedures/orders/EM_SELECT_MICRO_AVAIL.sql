IF OBJECT_ID('dbo.EM_SELECT_MICRO_AVAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.EM_SELECT_MICRO_AVAIL
GO
-- An employee's calendar: periods of availability, each ending a minute early, and the days on assignments.
CREATE PROCEDURE dbo.EM_SELECT_MICRO_AVAIL @employee_id char(8), @debug int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
CREATE TABLE #periods (keyfield int IDENTITY(1,1) NOT NULL, starttime datetime, endtime datetime, Subject nvarchar(128),
  Notes nvarchar(512), PlannerItemType nvarchar(16), ema_id bigint)
INSERT INTO #periods (starttime, endtime, Subject, Notes, PlannerItemType, ema_id)
SELECT starttime, endtime, Subject, Notes, PlannerItemType, ema_id
FROM (SELECT DATEADD(minute, 15 * (MIN(Slot) - 1), Start_Date) AS starttime,
  DATEADD(minute, 15 * MAX(Slot) - 1, Start_Date) AS endtime, 'Available' AS Subject,
             'Available' AS Notes, 'eaAvailable' AS PlannerItemType, ema_id
      FROM (SELECT M.ema_id, M.Start_Date, Q.Slot,
        Q.Slot - ROW_NUMBER() OVER (PARTITION BY M.ema_id ORDER BY Q.Slot) AS Run
            FROM dbo.EMPLOYEE_MICRO_AVAILABILITY M JOIN dbo.QuarterHours Q ON SUBSTRING(M.Bitmask, Q.Slot, 1) = 'A'
            WHERE M.EMPLOYEE_ID = @employee_id) R
      GROUP BY ema_id, Start_Date, Run
      UNION ALL
      SELECT S.Start_DateTime, DATEADD(minute, S.duration_minutes - 1, S.Start_DateTime),
        RTRIM(ISNULL(C.Customer_Name, 'Assigned')),
        RTRIM(ISNULL(C.Customer_Name, '')) + ': ' + COALESCE(O.Position_Title, J.Billing_Description, ''),
             'eaAssigned', 0
      FROM dbo.OrderAssignment A
      JOIN dbo.ORDER_ASSIGNMENT_SCHEDULE P ON P.ASSIGNMENT_ID = A.Assignment_ID
      JOIN dbo.ORDER_SCHEDULE S ON S.ORDER_ID = P.ORDER_ID AND S.Start_DateTime = P.Start_DateTime
      JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
      LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
      LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
      WHERE A.Employee_ID = @employee_id) T
ORDER BY starttime
SELECT keyfield, starttime, endtime, Subject AS subjectDay, Subject AS subjectWeek, Subject AS subjectMonth,
  Notes AS notesDay, LEFT(Notes, 256) AS notesWeek, LEFT(Notes, 256) AS notesMonth, PlannerItemType, ema_id,
  'Y' AS caption
FROM #periods
ORDER BY starttime, keyfield
GO
