IF OBJECT_ID('dbo.MayEditPay') IS NOT NULL DROP FUNCTION dbo.MayEditPay
GO
-- 1 when the user may work on an employee's payroll settings. Without "Edit Employee Payroll Settings" these are the
-- ones that nobody has entered yet, and those that he has begun himself today, until somebody else goes on with them.
CREATE FUNCTION dbo.MayEditPay (@employee char(8)) RETURNS int AS
BEGIN
  RETURN
    CASE
      WHEN IS_MEMBER('KORVEL_NOPAYEDIT') = 1
        AND EXISTS (SELECT * FROM dbo.EmployeePRMaster P
          JOIN dbo.EmployeePayrollFacts F ON F.Employee_ID = P.Employee_ID
          WHERE P.Employee_ID = @employee
            AND (F.HasSettings = 1 OR P.DD_AccountNumber > '' OR P.PayCard_AccountNumber > '')
            AND (ISNULL(P.CreateUser, '') <> LEFT(SYSTEM_USER, 36)
              OR P.CreateDatetime < CONVERT(date, GETDATE())
              OR P.ModifyUser NOT IN (LEFT(SYSTEM_USER, 36), dbo.CurrentUserKey()))) THEN 0
      ELSE 1
    END
END
GO
