IF OBJECT_ID('dbo.EmployeePRMaster_LeavePlan', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeePRMaster_LeavePlan
GO
-- Who gets another vacation or sick plan takes the leave along. Who gets none may still use it up.
CREATE TRIGGER dbo.EmployeePRMaster_LeavePlan ON dbo.EmployeePRMaster FOR UPDATE AS
SET NOCOUNT ON
IF NOT (UPDATE(VacationPlan) OR UPDATE(SickPlan)) RETURN
UPDATE V
SET PLANCODE = P.Code
FROM inserted I
JOIN deleted D ON D.Employee_ID = I.Employee_ID
CROSS APPLY (SELECT 'Vacation' AS PlanType, I.VacationPlan AS Code, D.VacationPlan AS Former
  UNION ALL SELECT 'Sick', I.SickPlan, D.SickPlan) P
JOIN dbo.PRVACSIC V ON V.EMPLOYEEKEY = I.Employee_ID AND V.PLANTYPE = P.PlanType AND V.PLANCODE <> P.Code
WHERE P.Code > '' AND P.Code <> 'NONE' AND P.Code <> ISNULL(P.Former, '')
GO
