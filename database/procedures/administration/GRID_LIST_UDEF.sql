IF OBJECT_ID('dbo.GRID_LIST_UDEF', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_UDEF
GO
-- Captions of the agency's own fields, a row a field. Numbers below 10 begin with a blank: they sort before 10.
CREATE PROCEDURE dbo.GRID_LIST_UDEF @sort nvarchar(100) = '1,2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @query nvarchar(max)
SELECT V.Screen,
  CASE WHEN C.COLUMN_NAME LIKE '%[_]UD[_]_' THEN ' ' ELSE '' END
    + REPLACE(SUBSTRING(C.COLUMN_NAME, CHARINDEX('_UD_', C.COLUMN_NAME) + 4, 50), '_', ' ') AS Field,
  C.COLUMN_NAME AS Name, CONVERT(nvarchar(50), '') AS Label
INTO #rows
FROM INFORMATION_SCHEMA.COLUMNS C
JOIN (VALUES ('BillingCode', 'Job Titles'), ('BillingMaster', 'Billing Profile'), ('Customer', 'Customer Master'),
    ('Benefit', 'Customer Benefits'), ('Contact', 'Contact Master'), ('Credit', 'Customer Credit'),
    ('Division', 'Division Master'), ('Application', 'Employee Application'), ('Availability', 'Employee Availability'),
    ('Interview', 'Employee Interview'), ('Payroll', 'Employee Payroll'), ('Assignment', 'Assignment'),
    ('Order', 'Order Master'), ('Worksite', 'Work Site'), ('Employee', 'Employee Master'),
    ('Test', 'Employee Test Scores'), ('Vendor', 'Vendor Master')) V (Prefix, Screen)
  ON C.COLUMN_NAME LIKE V.Prefix + '[_]UD[_]%'
WHERE C.TABLE_NAME = 'CFG_Domain'
SET @query = dbo.Joined((SELECT 'UPDATE #rows SET Label = (SELECT ISNULL(' + Name
    + ', '''') FROM dbo.CFG_Domain) WHERE Name = ''' + Name + ''' '
  FROM #rows FOR XML PATH('')))
EXEC (@query)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
