IF OBJECT_ID('dbo.Zembo_MASTER', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_MASTER
GO
-- Fills an employee from a resume. AddressAPT is "|" and the second line of the address. The place is the city of that
-- name among those of the postal code, else the first of them; without a code, the only one of its name in the state.
CREATE PROCEDURE dbo.Zembo_MASTER
  @employeeid char(8), @UserOwner nvarchar(36) = NULL, @FirstName nvarchar(50) = NULL, @LastName nvarchar(50) = NULL,
  @IsTemporary nvarchar(1) = '0', @IsCareer nvarchar(1) = '0', @IsContract nvarchar(1) = '0',
  @IsTemptoHire nvarchar(1) = '0',
  @Phone nvarchar(20) = NULL, @Address nvarchar(50) = NULL, @AddressAPT nvarchar(51) = NULL, @City nvarchar(50) = NULL,
  @StateCode nvarchar(50) = NULL,
  @PostalCode nvarchar(10) = NULL, @Email nvarchar(100) = NULL, @SourceComment nvarchar(50) = NULL,
  @BranchCode nvarchar(8) = NULL,
  @Classification nvarchar(10) = NULL, @ServiceArea nvarchar(50) = NULL, @SourceCode nvarchar(10) = NULL,
  @IsOther nvarchar(1) = '0' AS
SET NOCOUNT ON
DECLARE @place int, @second nvarchar(50)
SELECT @second = NULLIF(SUBSTRING(@AddressAPT, 2, 50), ''), @City = NULLIF(@City, ''),
  @PostalCode = NULLIF(@PostalCode, '')
SELECT @StateCode = StateCode FROM dbo.CodeGeoState WHERE Description = @StateCode
SELECT TOP 1 @place = GeoLocationKey
FROM dbo.CodeGeoLocation
WHERE PostalCode = @PostalCode
ORDER BY CASE WHEN City = @City THEN 0 ELSE 1 END, GeoLocationKey
IF @PostalCode IS NULL
  SELECT @place = MIN(GeoLocationKey), @PostalCode = MIN(PostalCode)
  FROM dbo.CodeGeoLocation
  WHERE City = @City AND StateCode = LEFT(@StateCode, 4)
  HAVING COUNT(*) = 1
UPDATE dbo.EmployeeMaster
SET First_Name = @FirstName, Last_Name = @LastName, UserOwner = NULLIF(@UserOwner, ''),
  branch_id = NULLIF(@BranchCode, ''), PlacementTemporary = @IsTemporary, PlacementCareer = @IsCareer,
  PlacementContract = @IsContract, PlacementTemporaryToHire = @IsTemptoHire, PlacementOther = @IsOther,
  Phone = NULLIF(@Phone, ''), InternetSMTPEmail = NULLIF(@Email, ''), Classification = NULLIF(@Classification, ''),
  service_area = NULLIF(@ServiceArea, ''), Source = NULLIF(@SourceCode, ''), Sourcecomment = NULLIF(@SourceComment, ''),
  sourceDate = CONVERT(date, GETDATE()), Address1 = NULLIF(@Address, ''), Address2 = @second, City = @City,
  StateCode = LEFT(NULLIF(@StateCode, ''), 4), PostalCode = @PostalCode, GeoLocationKey = ISNULL(@place, 0),
  ResidenceAddress1 = NULLIF(@Address, ''), ResidenceAddress2 = @second, ResidenceCity = @City,
  ResidenceStateCode = LEFT(NULLIF(@StateCode, ''), 4), ResidencePostalCode = @PostalCode,
  ResidenceGeoLocationKey = ISNULL(@place, 0)
WHERE Employee_ID = @employeeid
DELETE FROM dbo.EmployeeServiceArea WHERE Employee_ID = @employeeid
IF @ServiceArea > '' INSERT INTO dbo.EmployeeServiceArea (Employee_ID, Service_Area) VALUES (@employeeid, @ServiceArea)
GO
