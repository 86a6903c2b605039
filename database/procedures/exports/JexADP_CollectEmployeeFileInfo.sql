IF OBJECT_ID('dbo.JexADP_CollectEmployeeFileInfo', 'P') IS NOT NULL DROP PROCEDURE dbo.JexADP_CollectEmployeeFileInfo
GO
-- Employees that changed since the last export, for the payroll service: company code, file number, last and first
-- name, address, city, state, postal code, social security number, birth and hire date, gender, marital status,
-- department, tax jurisdiction, termination date. It notes the time of this export: within a transaction that the
-- program commits when the file is written.
CREATE PROCEDURE dbo.JexADP_CollectEmployeeFileInfo @company nvarchar(4) = NULL AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @name nvarchar(50), @now datetime
SET @name = 'ADP employees' + ISNULL(' ' + @company, '')
SET @now = GETDATE() -- before the rows: what is changed meanwhile comes with the next file
SELECT M.ADPCompanyCode, M.ADPFileNumber, E.Last_Name, E.First_Name,
  dbo.Street(E.Address1, E.Address2) AS Street, E.City, E.StateCode, E.PostalCode,
  M.SocialSecurityNumber, CONVERT(nvarchar(10), M.Birthdate, 101) AS Birth,
  CONVERT(nvarchar(10), dbo.HiredOn(M.Employee_ID), 101) AS Hire, M.Gender,
  M.MaritalStatus, M.ADPHomeDepartment, M.ADPTaxJurisdictionCode,
  CONVERT(nvarchar(10), M.ADPTerminationDate, 101) AS Termination
INTO #rows FROM dbo.EmployeePRMaster M JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
CROSS JOIN (SELECT ISNULL(MAX(LastDateTime), '19000101') AS LastDateTime FROM dbo.PR_EXPORT_HIGHWATER
  WHERE Name = @name) H
WHERE M.ADPIsActive = 1 AND M.ADPFileNumber > '' AND M.ADPCompanyCode = ISNULL(@company, M.ADPCompanyCode)
  AND (M.ModifyDatetime > H.LastDateTime OR E.ModifyDatetime > H.LastDateTime)
EXEC dbo.JexEXP_HIGHWATER_UPDATE @name, @now
SELECT * FROM #rows ORDER BY ADPCompanyCode, ADPFileNumber
GO
