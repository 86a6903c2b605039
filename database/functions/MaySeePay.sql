IF OBJECT_ID('dbo.MaySeePay') IS NOT NULL DROP FUNCTION dbo.MaySeePay
GO
-- 1 when the user may see an employee's payroll settings: with a permission for payroll everybody's, without one those
-- of people who were never paid.
CREATE FUNCTION dbo.MaySeePay (@employee char(8)) RETURNS int AS
BEGIN
  RETURN CASE WHEN IS_MEMBER('KORVEL_NOPAY') = 1
    AND EXISTS (SELECT * FROM dbo.PRHist WHERE EmployeeKey = @employee) THEN 0 ELSE 1 END
END
GO
