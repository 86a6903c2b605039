IF OBJECT_ID('dbo.RP_LB001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_LB001
GO
-- Addresses of employees, for labels, in the order of the post.
CREATE PROCEDURE dbo.RP_LB001 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT First_Name + ' ' + Last_Name AS Name, Address1, City + ', ' + StateCode + ' ' + PostalCode AS CityLine
FROM dbo.EmployeeMaster
WHERE Address1 > ''
ORDER BY PostalCode, Last_Name, First_Name
GO
