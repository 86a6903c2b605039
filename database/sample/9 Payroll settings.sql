-- What every employee's payroll settings say besides.
UPDATE dbo.EmployeePRMaster SET EEOCJobCategory = (SELECT MAX(Code) FROM dbo.CodeEEOCJobCategory), aca_classification = (SELECT MIN(Code) FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS)
WHERE EEOCJobCategory IS NULL
GO
