IF OBJECT_ID('dbo.EMPLOYEE_MERGE_ADDRESS', 'P') IS NOT NULL DROP PROCEDURE dbo.EMPLOYEE_MERGE_ADDRESS
GO
-- Whether a merge (JexEM_MERGE_VELMORA) takes over the mailing address of a submission, and the place to live at. An
-- address is taken over as a whole: a place alone, which is all that many resumes tell, replaces no street. Who lives
-- where the mail goes moves with it, also for the taxes, unless timecards on their way to payroll need the place. So
-- does who names another place to live at than for the mail.
CREATE PROCEDURE dbo.EMPLOYEE_MERGE_ADDRESS @submission char(8), @employee char(8), @address bit OUTPUT,
  @moves bit OUTPUT AS
SET NOCOUNT ON
SELECT @address = 0, @moves = 0
CREATE TABLE #place (IsEditable int)
INSERT INTO #place EXEC dbo.POSTAL_CODE_EDITABLE 'EM', @employee
SELECT @address = 1,
  @moves = CASE
    WHEN dbo.ConfigYes('Korvel\Brevane\Symmetry\UseSymmetryEngine') = 1
      AND EXISTS (SELECT * FROM #place WHERE IsEditable = 0) THEN 0
    WHEN ISNULL(E.ResidenceAddress1, '') = ISNULL(E.Address1, '')
        AND ISNULL(E.ResidencePostalCode, '') = ISNULL(E.PostalCode, '')
      OR N.ResidencePostalCode > '' AND N.ResidenceAddress1 <> N.Address1 THEN 1
    ELSE 0
  END
FROM dbo.EmployeeMaster E
JOIN dbo.EmployeeMaster N ON N.Employee_ID = @submission
WHERE E.Employee_ID = @employee AND N.PostalCode > '' AND (N.Address1 > '' OR ISNULL(E.Address1, '') = '')
GO
