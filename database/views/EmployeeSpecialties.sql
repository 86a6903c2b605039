IF OBJECT_ID('dbo.EmployeeSpecialties', 'V') IS NOT NULL DROP VIEW dbo.EmployeeSpecialties
GO
-- Specialties of the employees.
CREATE VIEW dbo.EmployeeSpecialties AS
SELECT EMPLOYEEKEY AS Employee_ID, SpecialtyCode, Years FROM dbo.EmployeeSpecialty
GO
