IF OBJECT_ID('dbo.REPORTER_GET_DROPDOWN', 'P') IS NOT NULL DROP PROCEDURE dbo.REPORTER_GET_DROPDOWN
GO
-- The choices of all drop-down prompts of reports. A report asks for a type by its name.
CREATE PROCEDURE dbo.REPORTER_GET_DROPDOWN AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT IO_TYPE, IO_CODE, IO_DESCRIPTION
FROM (SELECT 'BRANCH' AS IO_TYPE, RTRIM(BranchKey) AS IO_CODE, BranchName AS IO_DESCRIPTION
  FROM dbo.RPT_BRANCH
  UNION ALL
  SELECT 'EMPLOYEESTATUS', RTRIM(Code), Description
  FROM dbo.IO_EmployeeStatus
  UNION ALL
  SELECT 'USER', RTRIM(User_ID), RTRIM(ISNULL(First_Name, '')) + ' ' + RTRIM(ISNULL(Last_Name, ''))
    + CASE Active WHEN 1 THEN '' ELSE ' (inactive)' END -- who has left is in the reports of last year
  FROM dbo.CFG_UserProfile
  UNION ALL
  SELECT 'COMPANY', RTRIM(PRTaxGroupKey), Company
  FROM dbo.RPT_COMPANY
  UNION ALL
  SELECT 'CHECKBOOK', RTRIM(CheckbookKey), Description50
  FROM dbo.GL_CHECKBOOK
  UNION ALL
  SELECT 'STATE', RTRIM(StateCode), Description
  FROM dbo.CodeGeoState
  UNION ALL
  SELECT 'DEPARTMENT', CONVERT(nvarchar(10), Department), Description
  FROM dbo.GL_DEPARTMENT) C
ORDER BY IO_TYPE, IO_DESCRIPTION
GO
