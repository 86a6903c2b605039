-- Work begins at eight.
UPDATE dbo.OrderMaster SET Start_DateTime = DATEADD(hour, 8, Start_DateTime) WHERE DATEPART(hour, Start_DateTime) = 0
GO
-- Calendars of some employees for the next eight weeks: free from eight to five on working days.
UPDATE dbo.EmployeeMaster SET IsManageSchedule = 1 WHERE RIGHT(Employee_ID, 1) IN ('0', '2', '5') AND Status = '1'
INSERT INTO dbo.EMPLOYEE_MICRO_AVAILABILITY (EMPLOYEE_ID, Start_Date, available_minutes, Bitmask, CurrentBitmask)
SELECT E.Employee_ID, D.Day, 540, M.Mask, M.Mask
FROM dbo.EmployeeMaster E
JOIN (SELECT DATEADD(day, Slot - 1, CONVERT(datetime, CONVERT(char(8), GETDATE(), 112))) AS Day FROM dbo.QuarterHours WHERE Slot <= 56) D ON DATEDIFF(day, 0, D.Day) % 7 < 5
CROSS JOIN (SELECT REPLICATE('-', 32) + REPLICATE('A', 36) + REPLICATE('-', 28) AS Mask) M
WHERE E.IsManageSchedule = 1 AND (RIGHT(E.Employee_ID, 1) <> '5' OR DATEDIFF(day, 0, D.Day) % 7 < 3)
GO
-- The shifts of three open orders in the next three weeks.
INSERT INTO dbo.ORDER_SCHEDULE (ORDER_ID, Start_Date, Start_DateTime, duration_minutes, quantity_needed)
SELECT O.Order_ID, D.Day, DATEADD(minute, 510, D.Day), 480, O.quantity_needed
FROM (SELECT TOP 3 Order_ID, quantity_needed FROM dbo.OrderMaster WHERE Status = '1' AND IsJobLibrary = 0 ORDER BY Order_ID DESC) O
JOIN (SELECT DATEADD(day, Slot, CONVERT(datetime, CONVERT(char(8), GETDATE(), 112))) AS Day FROM dbo.QuarterHours WHERE Slot <= 21) D ON DATEDIFF(day, 0, D.Day) % 7 < 5
GO
-- One more has its people on them, not all of them to the end.
INSERT INTO dbo.ORDER_SCHEDULE (ORDER_ID, Start_Date, Start_DateTime, duration_minutes, quantity_needed)
SELECT '00000074', Start_Date, Start_DateTime, duration_minutes, 3 FROM dbo.ORDER_SCHEDULE WHERE ORDER_ID = '00000100'
INSERT INTO dbo.ORDER_ASSIGNMENT_SCHEDULE (ORDER_ID, Start_DateTime, ASSIGNMENT_ID)
SELECT S.ORDER_ID, S.Start_DateTime, A.Assignment_ID
FROM dbo.ORDER_SCHEDULE S JOIN dbo.OrderAssignment A ON A.Order_ID = S.ORDER_ID AND A.End_Actual_Date IS NULL
WHERE S.ORDER_ID = '00000074' AND DATEDIFF(day, GETDATE(), S.Start_Date) <= CASE WHEN A.Assignment_ID = '00000134' THEN 12 ELSE 21 END
DECLARE @employee char(8)
SELECT @employee = MIN(Employee_ID) FROM dbo.OrderAssignment WHERE Order_ID = '00000074'
WHILE @employee IS NOT NULL
BEGIN
  EXEC dbo.FIX_AVAILABILITY_BITMASK @employee
  SELECT @employee = MIN(Employee_ID) FROM dbo.OrderAssignment WHERE Order_ID = '00000074' AND Employee_ID > @employee
END
GO
-- Vacation earned with the wages, and hours as health coverage counts them.
SELECT P.EmployeeKey, P.PRTaxGroupKey, P.PRHistoryKey, P.BranchKey, P.CheckDate, SUM(E.Units) AS Hours
INTO #hours FROM dbo.PRHist P JOIN dbo.PRHistEarn E ON E.PRHistoryKey = P.PRHistoryKey WHERE P.VOIDDATETIME IS NULL GROUP BY P.EmployeeKey, P.PRTaxGroupKey, P.PRHistoryKey, P.BranchKey, P.CheckDate
UPDATE dbo.EmployeePRMaster SET VacationPlan = 'STD' WHERE Employee_ID IN (SELECT EmployeeKey FROM #hours)
INSERT INTO dbo.PRVACSIC (EMPLOYEEKEY, PRTAXGROUPKEY, BRANCHKEY, PLANTYPE, PLANCODE, SOURCE, EARNEDAMOUNT, PRHISTORYKEY, EARNINGSDATE, ENTRYDATE)
SELECT EmployeeKey, PRTaxGroupKey, BranchKey, 'Vacation', 'STD', 'PAYROLL', Hours * 0.025, PRHistoryKey, CheckDate, CheckDate FROM #hours
INSERT INTO dbo.HEALTHCARE_EMPLOYEE_SUMMARIES (employee_id, tax_group, IsCombinedTaxGroups, ACA_Report_Period, measurement_period_begin, measurement_period_end, eligibility_status, eligibility_hours,
  coverage_status, Last_ACA_Eval, modify_timestamp, aca_hire_date, ACA_Admin_Status, ACA_Classification)
SELECT H.EmployeeKey, H.PRTaxGroupKey, 0, 'C', DATEADD(year, -1, MAX(H.CheckDate)), MAX(H.CheckDate), CASE WHEN SUM(H.Hours) >= 300 THEN 'E' ELSE 'N' END, SUM(H.Hours),
  'N', GETDATE(), GETDATE(), MAX(P.HireDate), '1', '1'
FROM #hours H JOIN dbo.EmployeePRMaster P ON P.Employee_ID = H.EmployeeKey GROUP BY H.EmployeeKey, H.PRTaxGroupKey
DROP TABLE #hours
GO
