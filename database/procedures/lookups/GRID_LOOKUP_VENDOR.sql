IF OBJECT_ID('dbo.GRID_LOOKUP_VENDOR', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_VENDOR
GO
-- Vendors with a name for each word of the search text, or whose phone it is; all of them without one. Affiliated ones
-- supply people, deduction ones receive deductions; hidden ones only on request.
CREATE PROCEDURE dbo.GRID_LOOKUP_VENDOR @sort nvarchar(100) = '2', @search nvarchar(100) = NULL,
  @affiliated char(1) = '0', @deduction char(1) = '0', @hidden char(1) = '0' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @phone nvarchar(100)
SET @phone = '%' + dbo.SearchedPhone(@search) + '%'
SELECT K.Description AS Classification, V.Vendor_Name AS [Vendor Name], V.Contact_Name AS Contact, V.Phone,
  V.city AS City, V.statecode AS State, CONVERT(int, V.IsThirdParty) AS Affiliated,
  CONVERT(int, V.is_visible_pr_deduction) AS Deduction, V.Vendor_ID AS [Vendor ID]
INTO #rows
FROM dbo.VendorAffiliated V
LEFT JOIN dbo.CodeVendorClassification K ON K.Code = V.Classification
WHERE (V.Active = 1 AND V.is_hidden = 0 OR @hidden = '1')
  AND (@affiliated <> '1' OR V.IsThirdParty = 1)
  AND (@deduction <> '1' OR V.is_visible_pr_deduction = 1)
  AND (ISNULL(@search, '') = ''
    OR V.Vendor_ID IN (SELECT Record_ID FROM dbo.NamesLike('V', @search))
    OR V.Phone LIKE @phone)
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
