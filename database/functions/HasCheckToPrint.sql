IF OBJECT_ID('dbo.HasCheckToPrint') IS NOT NULL DROP FUNCTION dbo.HasCheckToPrint
GO
-- Whether a check of an employee is calculated and not printed yet. Who may not see checks may know that.
CREATE FUNCTION dbo.HasCheckToPrint (@employee char(8)) RETURNS bit AS
BEGIN
  IF EXISTS (SELECT * FROM dbo.PRHist
             WHERE EmployeeKey = @employee AND CheckNumber = '(NOT ISSUED)' AND VOIDDATETIME IS NULL)
    RETURN 1
  RETURN 0
END
GO
