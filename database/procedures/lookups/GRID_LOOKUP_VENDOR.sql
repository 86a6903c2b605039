IF OBJECT_ID('dbo.GRID_LOOKUP_VENDOR', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_VENDOR
GO
-- Vendors whose name begins with the search text; all of them without one. Affiliated ones supply people, deduction
-- ones receive deductions; hidden ones only on request.
CREATE PROCEDURE dbo.GRID_LOOKUP_VENDOR @sort nvarchar(100) = '2', @search nvarchar(100) = NULL,
  @affiliated char(1) = '0', @deduction char(1) = '0', @hidden char(1) = '0' AS
SET NOCOUNT ON
DECLARE @name nvarchar(300)
SET @name = dbo.LikeText(LTRIM(RTRIM(@search))) + '%'
SELECT K.Description AS Classification, V.Vendor_Name AS [Vendor Name], V.Contact_Name AS Contact, V.Phone,
  V.city AS City, V.statecode AS State, CONVERT(int, V.IsThirdParty) AS Affiliated,
  CONVERT(int, V.is_visible_pr_deduction) AS Deduction, V.Vendor_ID AS [Vendor ID]
INTO #rows
FROM dbo.VendorAffiliated V
LEFT JOIN dbo.CodeVendorClassification K ON K.Code = V.Classification
WHERE (V.Active = 1 AND V.is_hidden = 0 OR @hidden = '1')
  AND (@affiliated <> '1' OR V.IsThirdParty = 1)
  AND (@deduction <> '1' OR V.is_visible_pr_deduction = 1)
  AND (@search IS NULL OR @search = '' OR V.Vendor_Name LIKE @name OR V.Vendor_Name LIKE '% ' + @name)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
