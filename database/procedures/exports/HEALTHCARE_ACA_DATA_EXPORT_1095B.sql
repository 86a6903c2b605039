IF OBJECT_ID('dbo.HEALTHCARE_ACA_DATA_EXPORT_1095B', 'P') IS NOT NULL
  DROP PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095B
GO
-- People for the 1095-B returns: number, social security number, last and first name, address, city, state, postal
-- code, and 1 for each month with coverage, be it for a day (26 CFR 1.6055-1(c)(1)).
CREATE PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095B @year int, @group nvarchar(15), @employees char(1) AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
CREATE TABLE #month (EmployeeKey char(8) COLLATE DATABASE_DEFAULT NOT NULL, Month int NOT NULL, Hours money NOT NULL,
  IsFullTime bit NOT NULL, IsEligible bit NOT NULL, IsCovered bit NOT NULL, Share money NOT NULL)
EXEC dbo.HEALTHCARE_ACA_MONTHS @year, @group, @employees
UPDATE M
SET IsCovered = 1
FROM #month M
JOIN dbo.HEALTHCARE_EVENT V ON V.Employee_ID = M.EmployeeKey AND V.IsCovered = 1
  AND V.healthcare_date BETWEEN DATEFROMPARTS(@year, M.Month, 1) AND EOMONTH(DATEFROMPARTS(@year, M.Month, 1))
SELECT P.Employee_ID, P.SocialSecurityNumber, E.Last_Name, E.First_Name, dbo.Street(E.Address1, E.Address2) AS Street,
  E.City, E.StateCode, E.PostalCode,
  MAX(CASE M.Month WHEN 1 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month01,
  MAX(CASE M.Month WHEN 2 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month02,
  MAX(CASE M.Month WHEN 3 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month03,
  MAX(CASE M.Month WHEN 4 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month04,
  MAX(CASE M.Month WHEN 5 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month05,
  MAX(CASE M.Month WHEN 6 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month06,
  MAX(CASE M.Month WHEN 7 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month07,
  MAX(CASE M.Month WHEN 8 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month08,
  MAX(CASE M.Month WHEN 9 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month09,
  MAX(CASE M.Month WHEN 10 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month10,
  MAX(CASE M.Month WHEN 11 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month11,
  MAX(CASE M.Month WHEN 12 THEN CONVERT(int, M.IsCovered) ELSE 0 END) AS Month12
FROM #month M
JOIN dbo.EmployeePRMaster P ON P.Employee_ID = M.EmployeeKey
JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.EmployeeKey
WHERE M.EmployeeKey IN (SELECT EmployeeKey FROM #month WHERE IsCovered = 1)
GROUP BY P.Employee_ID, P.SocialSecurityNumber, E.Last_Name, E.First_Name, E.Address1, E.Address2, E.City, E.StateCode,
  E.PostalCode
ORDER BY E.Last_Name, E.First_Name, P.Employee_ID
GO
