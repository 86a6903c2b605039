IF OBJECT_ID('dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_EMPLOYEES',
  'P') IS NOT NULL DROP PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_EMPLOYEES
GO
-- People for the 1095-C returns: number, social security number, last and first name, address, city, state, postal
-- code; then for each month of the year the offer (1B offered, 1H none), the lowest share of a month and the safe
-- harbour (2A not employed, 2C covered, 2F, 2G or 2H as chosen).
CREATE PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_EMPLOYEES @year int, @group nvarchar(15), @employees char(1),
  @harbour char(1) AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
CREATE TABLE #month (EmployeeKey char(8) COLLATE DATABASE_DEFAULT NOT NULL, Month int NOT NULL, Hours money NOT NULL,
  IsCovered bit NOT NULL, Share money NOT NULL)
EXEC dbo.HEALTHCARE_ACA_MONTHS @year, @group, @employees
SELECT P.Employee_ID, P.SocialSecurityNumber, E.Last_Name, E.First_Name, E.Address1, E.City, E.StateCode, E.PostalCode,
  ISNULL(MAX(CASE M.Month WHEN 1 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer01, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 1 THEN M.Share ELSE 0 END)) AS Share01,
  ISNULL(MAX(CASE M.Month
  WHEN 1 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour01,
  ISNULL(MAX(CASE M.Month WHEN 2 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer02, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 2 THEN M.Share ELSE 0 END)) AS Share02,
  ISNULL(MAX(CASE M.Month
  WHEN 2 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour02,
  ISNULL(MAX(CASE M.Month WHEN 3 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer03, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 3 THEN M.Share ELSE 0 END)) AS Share03,
  ISNULL(MAX(CASE M.Month
  WHEN 3 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour03,
  ISNULL(MAX(CASE M.Month WHEN 4 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer04, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 4 THEN M.Share ELSE 0 END)) AS Share04,
  ISNULL(MAX(CASE M.Month
  WHEN 4 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour04,
  ISNULL(MAX(CASE M.Month WHEN 5 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer05, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 5 THEN M.Share ELSE 0 END)) AS Share05,
  ISNULL(MAX(CASE M.Month
  WHEN 5 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour05,
  ISNULL(MAX(CASE M.Month WHEN 6 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer06, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 6 THEN M.Share ELSE 0 END)) AS Share06,
  ISNULL(MAX(CASE M.Month
  WHEN 6 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour06,
  ISNULL(MAX(CASE M.Month WHEN 7 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer07, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 7 THEN M.Share ELSE 0 END)) AS Share07,
  ISNULL(MAX(CASE M.Month
  WHEN 7 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour07,
  ISNULL(MAX(CASE M.Month WHEN 8 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer08, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 8 THEN M.Share ELSE 0 END)) AS Share08,
  ISNULL(MAX(CASE M.Month
  WHEN 8 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour08,
  ISNULL(MAX(CASE M.Month WHEN 9 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer09, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 9 THEN M.Share ELSE 0 END)) AS Share09,
  ISNULL(MAX(CASE M.Month
  WHEN 9 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour09,
  ISNULL(MAX(CASE M.Month WHEN 10 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer10, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 10 THEN M.Share ELSE 0 END)) AS Share10,
  ISNULL(MAX(CASE M.Month
  WHEN 10 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour10,
  ISNULL(MAX(CASE M.Month WHEN 11 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer11, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 11 THEN M.Share ELSE 0 END)) AS Share11,
  ISNULL(MAX(CASE M.Month
  WHEN 11 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour11,
  ISNULL(MAX(CASE M.Month WHEN 12 THEN CASE WHEN M.IsCovered = 1 OR S.eligibility_status = 'E' THEN '1B' ELSE '1H' END
  END), '1H') AS Offer12, CONVERT(decimal(9, 2), SUM(CASE M.Month WHEN 12 THEN M.Share ELSE 0 END)) AS Share12,
  ISNULL(MAX(CASE M.Month
  WHEN 12 THEN CASE WHEN M.IsCovered = 1 THEN '2C' ELSE CASE @harbour WHEN '2' THEN '2F' WHEN '3' THEN '2G'
  WHEN '4' THEN '2H' ELSE '' END END END), '2A') AS Harbour12
FROM #month M
JOIN dbo.EmployeePRMaster P ON P.Employee_ID = M.EmployeeKey
JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.EmployeeKey
LEFT JOIN (SELECT employee_id, MIN(eligibility_status) AS eligibility_status FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES
  GROUP BY employee_id) S ON S.employee_id = M.EmployeeKey
GROUP BY P.Employee_ID, P.SocialSecurityNumber, E.Last_Name, E.First_Name, E.Address1, E.City, E.StateCode, E.PostalCode
ORDER BY E.Last_Name, E.First_Name, P.Employee_ID
GO
