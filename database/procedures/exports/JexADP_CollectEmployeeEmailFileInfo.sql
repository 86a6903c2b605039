IF OBJECT_ID('dbo.JexADP_CollectEmployeeEmailFileInfo', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexADP_CollectEmployeeEmailFileInfo
GO
-- E-mail addresses for the payroll service: company code, file number, address.
CREATE PROCEDURE dbo.JexADP_CollectEmployeeEmailFileInfo AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.ADPCompanyCode, M.ADPFileNumber, E.InternetSMTPEmail
FROM dbo.EmployeePRMaster M
JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
WHERE M.ADPIsActive = 1 AND M.ADPFileNumber > '' AND E.InternetSMTPEmail > '' ORDER BY M.ADPCompanyCode, M.ADPFileNumber
GO
