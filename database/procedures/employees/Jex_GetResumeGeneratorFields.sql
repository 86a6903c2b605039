IF OBJECT_ID('dbo.Jex_GetResumeGeneratorFields', 'P') IS NOT NULL DROP PROCEDURE dbo.Jex_GetResumeGeneratorFields
GO
-- Further fields of generated resumes: their tags, and for an employee their values.
CREATE PROCEDURE dbo.Jex_GetResumeGeneratorFields @employee char(8) = NULL AS
SET NOCOUNT ON
SELECT T.Tag, T.Value
FROM (SELECT 1 AS Place, '$$$Branch Name$$$' AS Tag,
  (SELECT B.Branch_Name FROM dbo.EmployeeMaster E JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.branch_id
    WHERE E.Employee_ID = @employee) AS Value
      UNION ALL SELECT 2, '$$$Branch Phone$$$',
        (SELECT dbo.FMTPHONE(B.Phone) FROM dbo.EmployeeMaster E
          JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.branch_id WHERE E.Employee_ID = @employee)
      UNION ALL SELECT 3, '$$$Employee Number$$$',
        (SELECT CONVERT(nvarchar(12), EmployeeNumber) FROM dbo.EmployeeMaster WHERE Employee_ID = @employee)) T
ORDER BY T.Place
GO
