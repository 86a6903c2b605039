IF OBJECT_ID('dbo.EmployeePRMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeePRMaster_Changed
GO
-- Keeps when and by whom a row of EmployeePRMaster was changed. Checks that aren't printed yet and imported health costs
-- get a corrected number.
CREATE TRIGGER dbo.EmployeePRMaster_Changed ON dbo.EmployeePRMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.EmployeePRMaster T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
IF UPDATE(SocialSecurityNumber)
BEGIN
  UPDATE H SET EMSSN = I.SocialSecurityNumber
  FROM dbo.PRHist H
  JOIN inserted I ON I.Employee_ID = H.EmployeeKey
  WHERE H.CheckbookKey IS NULL AND H.VOIDDATETIME IS NULL
  UPDATE C SET Value1 = I.SocialSecurityNumber
  FROM dbo.PR_HEALTH_COST C
  JOIN deleted D ON D.SocialSecurityNumber = RIGHT('00000000' + REPLACE(C.Value1, '-', ''), 9)
  JOIN inserted I ON I.Employee_ID = D.Employee_ID AND I.SocialSecurityNumber > ''
END
-- Users without permission to edit payroll may finish a record that they have begun today (MayEditPay). So that they
-- can't make others' records their own, none of them can set who created a record, and when.
IF IS_MEMBER('KORVEL_NOPAYEDIT') = 1 AND (UPDATE(CreateUser) OR UPDATE(CreateDatetime))
  UPDATE T
  SET CreateUser = CASE WHEN D.Employee_ID IS NULL THEN LEFT(SYSTEM_USER, 36) ELSE D.CreateUser END,
    CreateDatetime = ISNULL(D.CreateDatetime, GETDATE())
  FROM dbo.EmployeePRMaster T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
  LEFT JOIN deleted D ON D.Employee_ID = T.Employee_ID
GO
