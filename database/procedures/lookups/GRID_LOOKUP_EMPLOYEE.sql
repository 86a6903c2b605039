IF OBJECT_ID('dbo.GRID_LOOKUP_EMPLOYEE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_EMPLOYEE
GO
-- Employees for the lookup: all without a search text, else those with a name for each of its words ("Smith, John", "jo
-- smi"), or whose badge, phone or key it is.
CREATE PROCEDURE dbo.GRID_LOOKUP_EMPLOYEE @sort nvarchar(100) = '2', @search nvarchar(100) = NULL AS
SET NOCOUNT ON
DECLARE @digits nvarchar(100)
SET @search = LTRIM(@search)
SET @digits = CASE WHEN @search LIKE '[0-9(+]%' THEN dbo.PhoneDigits(@search) ELSE '' END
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
  CASE WHEN E.MobilePhone > '' THEN E.MobilePhone + '@' + K.DomainName END AS [Text Address],
  E.branch_id AS Branch, E.EmployeeNumber AS Badge, E.Employee_ID AS [Employee Key]
INTO #rows
FROM dbo.EmployeeMaster E
LEFT JOIN dbo.CodeSMSCarrier K ON K.Code = E.SMSCarrier AND K.DomainName > ''
WHERE @search IS NULL
  OR E.Employee_ID IN (SELECT Record_ID FROM dbo.NamesLike('E', @search))
  OR @digits > ''
    AND (E.Phone LIKE '%' + @digits + '%'
      OR E.MobilePhone LIKE '%' + @digits + '%'
      OR CONVERT(nvarchar(12), E.EmployeeNumber) = @digits
      OR E.Employee_ID = @digits)
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
