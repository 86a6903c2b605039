-- Counters go on behind the keys that the sample has used.
DELETE FROM dbo.CFG_Sequence WHERE SequenceName IN ('History', 'Planner')
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
SELECT 'EmployeeMaster', MAX(Employee_ID) FROM dbo.EmployeeMaster
UNION ALL SELECT 'EmployeeEducation', MAX(Education_ID) FROM dbo.EmployeeEducation
UNION ALL SELECT 'EmployeePastEmployer', MAX(Past_Employer_ID) FROM dbo.EmployeePastEmployer
UNION ALL SELECT 'EmployeeDOT', MAX(EMPLOYEEDOT_ID) FROM dbo.EmployeeDOT
UNION ALL SELECT 'CustomerMaster', MAX(Customer_ID) FROM dbo.CustomerMaster
UNION ALL SELECT 'CustomerBillingProfile', MAX(BillingProfileKey) FROM dbo.CustomerBillingProfile
UNION ALL SELECT 'CustomerCreditDetail', MAX(Credit_Detail_ID) FROM dbo.CustomerCreditDetail
UNION ALL SELECT 'CustomerCompetitor', MAX(Competitor_ID) FROM dbo.CustomerCompetitor
UNION ALL SELECT 'DivisionMaster', MAX(Division_ID) FROM dbo.DivisionMaster
UNION ALL SELECT 'DivisionTargetSkill', MAX(Target_Skill_ID) FROM dbo.DivisionTargetSkill
UNION ALL SELECT 'ContactMaster', MAX(Contact_ID) FROM dbo.ContactMaster
UNION ALL SELECT 'VendorAffiliated', MAX(Vendor_ID) FROM dbo.VendorAffiliated
UNION ALL SELECT 'OrderMaster', MAX(Order_ID) FROM dbo.OrderMaster
UNION ALL SELECT 'OrderAssignment', MAX(Assignment_ID) FROM dbo.OrderAssignment
UNION ALL SELECT 'Tamsin_AssignmentMerit', MAX(Merit_ID) FROM dbo.Tamsin_AssignmentMerit
UNION ALL SELECT 'Tamsin_EmployeeSatisfaction', MAX(Satisfaction_ID) FROM dbo.Tamsin_EmployeeSatisfaction
UNION ALL SELECT 'History', MAX(History_ID) FROM dbo.History
UNION ALL SELECT 'Planner', MAX(PlannerKey) FROM dbo.Planner
UNION ALL SELECT 'OrderAssignment number', MAX(AssignmentNumber) FROM dbo.OrderAssignment
UNION ALL SELECT 'AR_INVOICE number', COUNT(*) FROM dbo.AR_INVOICE
UNION ALL SELECT 'AR_PAYMENT number', COUNT(*) FROM dbo.AR_PAYMENT
GO
-- A year has 2080 hours.
UPDATE dbo.EmployeeAvailability SET salary_required = Wage_Required * 2080, SalaryDesired = WageDesired * 2080
GO
UPDATE dbo.GL_CHECKBOOK SET PP_FORMAT = 'STANDARD', IncludeVoids = 1, IncludeVoidsAfterDate = '20200101',
  ACH_FileNamePrefix = 'PAY', PayCard_FORMAT = 'STANDARD'
UPDATE dbo.GL_CHECKBOOK SET
  NextCheck = ISNULL((SELECT MAX(CONVERT(int, CheckNumber)) + 1 FROM dbo.PRHist WHERE CashAmount > 0), 10001),
  NextDirectDeposit = ISNULL((SELECT MAX(CONVERT(int, CheckNumber)) + 1 FROM dbo.PRHist WHERE DirectDepositAmount > 0), 50001)
WHERE CheckbookKey = 'PAYROLL'
GO
EXEC dbo.AR_SUMMARY_REFRESH
GO
-- Everybody may do everything but the reception, which only reads payroll and billing.
INSERT INTO dbo.SECURITY_GROUP (Name, Description) VALUES ('Reception', 'Looks people up and takes messages')
GO
INSERT INTO dbo.SECURITY_GROUP_OBJECT (GroupKey, ObjectName, AccessLevel)
SELECT G.GroupKey, O.ObjectName, CASE WHEN O.ObjectName LIKE 'EM__' THEN 2 ELSE 3 END
FROM dbo.SECURITY_GROUP G JOIN dbo.SECURITY_OBJECT O ON O.ObjectName IN ('EM03', 'EM18', 'EM27', 'EM27-CreateManualCheck', 'EM28', 'BP01', 'BP03', 'EX04', 'EX10', 'TC01', 'TC03', 'AD01')
WHERE G.Name = 'Reception'
GO
INSERT INTO dbo.SECURITY_GROUP_MEMBER (GroupKey, UserKey)
SELECT G.GroupKey, U.User_ID FROM dbo.CFG_UserProfile U JOIN dbo.SECURITY_GROUP G ON G.Name = CASE WHEN U.DefaultRoleTab = 'Reception' THEN 'Reception' ELSE '(ALL)' END
GO
-- The manager looks after some assignments and takes orders herself.
UPDATE dbo.OrderAssignment SET OwnerUser = 'RUTH', ModifyDatetime = CreateDatetime WHERE RIGHT(Assignment_ID, 1) = '4'
UPDATE dbo.OrderMaster SET User_Taken = 'RUTH', User_Owner = 'RUTH', ModifyDatetime = CreateDatetime WHERE RIGHT(Order_ID, 1) = '4'
GO
EXEC dbo.PERFORMANCE_SNAPSHOT_ALL
GO
-- All hours of an order or an assignment: those of its weeks.
UPDATE dbo.OrderMaster SET ModifyDatetime = CreateDatetime, ScheduleHoursTotal = Schedule_Weekly_Hours * CASE WHEN DATEDIFF(day, Start_DateTime, End_Estimate_Date) < 11 THEN 1 ELSE ROUND(DATEDIFF(day, Start_DateTime, End_Estimate_Date) / 7.0, 0) END
WHERE End_Estimate_Date > Start_DateTime
UPDATE dbo.OrderAssignment SET ModifyDatetime = CreateDatetime, ScheduleHoursTotal = Schedule_Weekly_Hours * CASE WHEN DATEDIFF(day, Start_DateTime, End_Estimate_Date) < 11 THEN 1 ELSE ROUND(DATEDIFF(day, Start_DateTime, End_Estimate_Date) / 7.0, 0) END
WHERE End_Estimate_Date > Start_DateTime
GO
-- Nobody has changed anything yet.
DELETE dbo.RecordChange
GO
