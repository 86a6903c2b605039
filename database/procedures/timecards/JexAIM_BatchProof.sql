IF OBJECT_ID('dbo.JexAIM_BatchProof', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchProof
GO
-- Checks the timecards of a batch. F: must be mended, W: looks odd. Without a fatal error the batch can be approved.
CREATE PROCEDURE dbo.JexAIM_BatchProof @batch int AS
SET NOCOUNT ON
DECLARE @last int, @status varchar(3)
SET @last = ISNULL((SELECT CONVERT(int, ValueString) FROM dbo.JexSysConfig WHERE ConfigKey = 'TimecardManager\DayWeekending' AND ValueString LIKE '[1-7]'), 1)
DELETE dbo.AID_BatchError WHERE BatchKey = @batch
INSERT INTO dbo.AID_BatchError (BatchKey, Severity, TimecardKey, EmployeeKey, Message)
SELECT T.BatchKey, P.Severity, T.TimecardKey, T.EmployeeKey, P.Message
FROM dbo.AIM_Timecard T
JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
LEFT JOIN (SELECT TimecardKey, SUM(PayUnits) AS Hours, SUM(PayExtended) AS Pay, SUM(BillExtended) AS Bill,
                  MAX(CASE WHEN PayUnits > 0 AND PayRate = 0 OR BillUnits > 0 AND BillRate = 0 THEN 1 ELSE 0 END) AS HasNoRate
           FROM dbo.AIM_TimecardDetail GROUP BY TimecardKey) D ON D.TimecardKey = T.TimecardKey
CROSS APPLY (
  SELECT 'F' AS Severity, 'The employee has no payroll record.' AS Message WHERE B.BatchType <> 'C' AND NOT EXISTS (SELECT * FROM dbo.EmployeePRMaster E WHERE E.Employee_ID = T.EmployeeKey)
  UNION ALL SELECT 'F', 'The timecard has no order.' WHERE O.Order_ID IS NULL
  UNION ALL SELECT 'F', 'The order has no billing profile.' WHERE O.Order_ID IS NOT NULL AND ISNULL(O.BillingProfileKey, '') = ''
  UNION ALL SELECT 'F', 'The customer requires a purchase order.' WHERE ISNULL(T.PONumber, '') = '' AND (O.PurchaseOrderRequired = 1 OR EXISTS (
    SELECT * FROM dbo.CustomerBillingProfile C WHERE C.BillingProfileKey = O.BillingProfileKey AND C.PurchaseOrderRequired = 1))
  UNION ALL SELECT 'F', 'The timecard has no week ending.' WHERE T.WeekEnding IS NULL
  UNION ALL SELECT 'F', 'Hours without a rate.' WHERE D.HasNoRate = 1
  UNION ALL SELECT 'W', 'The timecard is empty.' WHERE ISNULL(D.Pay, 0) = 0 AND ISNULL(D.Bill, 0) = 0
  UNION ALL SELECT 'W', 'More than 60 hours.' WHERE D.Hours > 60 * ISNULL(NULLIF(T.WeeksWorked, 0), 1)
  UNION ALL SELECT 'W', 'The employee is billed below the pay.' WHERE D.Bill < D.Pay AND D.Bill > 0
  UNION ALL SELECT 'W', 'The employee has no state taxes.' WHERE B.BatchType <> 'C' AND NOT EXISTS (SELECT * FROM dbo.EmployeePRState S WHERE S.EMPLOYEE_ID = T.EmployeeKey AND S.InActive = 0)
  UNION ALL SELECT 'W', 'The week ends on another day than usual.' WHERE (DATEDIFF(day, '19000107', T.WeekEnding) + 7000) % 7 + 1 <> @last
  UNION ALL SELECT 'W', 'There is another timecard for this assignment and week.' WHERE EXISTS (
    SELECT * FROM dbo.AIM_Timecard N WHERE N.AssignmentKey = T.AssignmentKey AND N.WeekEnding = T.WeekEnding AND N.TimecardKey <> T.TimecardKey)) P
WHERE T.BatchKey = @batch
SET @status = CASE WHEN EXISTS (SELECT * FROM dbo.AID_BatchError WHERE BatchKey = @batch AND Severity = 'F') THEN '8' ELSE '7' END
UPDATE dbo.AIM_Batch SET PayrollStatus = CASE WHEN PayrollStatus IN ('0', '7', '8') THEN @status ELSE PayrollStatus END, BillingStatus = CASE WHEN BillingStatus IN ('0', '7', '8') THEN @status ELSE BillingStatus END
WHERE BatchKey = @batch
GO
