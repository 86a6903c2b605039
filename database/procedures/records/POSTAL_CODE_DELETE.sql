IF OBJECT_ID('dbo.POSTAL_CODE_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.POSTAL_CODE_DELETE
GO
-- Deletes a place with its postal code: 1. One that an address uses stays: 0.
CREATE PROCEDURE dbo.POSTAL_CODE_DELETE @key int AS
SET NOCOUNT ON
DELETE FROM dbo.CodeGeoLocation WHERE GeoLocationKey = @key
  AND NOT EXISTS (SELECT * FROM dbo.EmployeeMaster
  WHERE @key IN (GeoLocationKey, ResidenceGeoLocationKey, EmergencyContact_GeoLocationKey))
  AND NOT EXISTS (SELECT * FROM dbo.DivisionMaster WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.ContactMaster WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.CustomerBillingProfile WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.EmployeeEducation WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.EmployeePastEmployer WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.VendorAffiliated WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.BankMaster WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.CFG_BranchProfile WHERE GeoLocationKey = @key)
  AND NOT EXISTS (SELECT * FROM dbo.PR_TAX_GROUP WHERE Client_GeoLocationKey = @key)
SELECT @@ROWCOUNT AS Deleted
GO
