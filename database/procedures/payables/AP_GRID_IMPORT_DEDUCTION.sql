IF OBJECT_ID('dbo.AP_GRID_IMPORT_DEDUCTION', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_IMPORT_DEDUCTION
GO
-- Deductions that are owed to vendors and wait to be imported.
CREATE PROCEDURE dbo.AP_GRID_IMPORT_DEDUCTION @sort nvarchar(100) = '1', @group nvarchar(15) = NULL AS
SET NOCOUNT ON
SELECT D.EventDate AS [Check Date], V.Vendor_Name AS Vendor, D.EMNAMELASTFIRST AS Employee, D.DeductionKey AS Deduction,
  D.APREFERENCE AS Reference, D.Amount,
  CASE WHEN D.VOIDDATETIME IS NOT NULL THEN 'Void' WHEN D.IsPaidOtherwise = 1 THEN 'Paid otherwise' ELSE '' END AS Status
INTO #rows
FROM dbo.AP_OWED_DEDUCTION D
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE D.Amount <> 0 AND (ISNULL(@group, '(ALL)') = '(ALL)' OR D.PRTaxGroupKey = @group)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
