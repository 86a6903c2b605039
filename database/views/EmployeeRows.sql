IF OBJECT_ID('dbo.EmployeeRows', 'V') IS NOT NULL DROP VIEW dbo.EmployeeRows
GO
-- Employees as the lookup shows them.
CREATE VIEW dbo.EmployeeRows AS
SELECT '0' AS [Select], RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, E.NickName AS Nickname,
  CASE WHEN E.Status = '1' THEN 'Active' ELSE '' END AS Status,
  E.Phone,
  CASE WHEN E.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  CASE WHEN E.MobilePhone > '' AND K.DomainName > '' THEN '0' ELSE '' END AS [Text ?],
  E.City, E.StateCode AS State, E.service_area AS [Service Areas], E.Specialty AS Specialties,
  E.Assignment_Active_Count AS Assignments, E.CALC_Estimated_End AS [Estimated End],
  E.InternetSMTPEmail AS [Email Address],
  CASE
    WHEN EXISTS (SELECT * FROM dbo.PRHist H WHERE H.EmployeeKey = E.Employee_ID) THEN '1'
    ELSE '0'
  END AS [Has Payroll],
  CASE WHEN E.MobilePhone > '' AND K.DomainName > '' THEN E.MobilePhone + '@' + K.DomainName END AS [Text Address],
  E.branch_id AS Branch, E.EmployeeNumber AS Badge, E.Employee_ID AS [Employee Key]
FROM dbo.EmployeeMaster E
LEFT JOIN dbo.CodeSMSCarrier K ON K.Code = E.SMSCarrier AND K.DomainName > ''
GO
