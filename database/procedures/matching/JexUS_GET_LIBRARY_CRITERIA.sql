IF OBJECT_ID('dbo.JexUS_GET_LIBRARY_CRITERIA', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_GET_LIBRARY_CRITERIA
GO
-- A search of the library. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexUS_GET_LIBRARY_CRITERIA @LibraryKey nvarchar(8), @PrettySearchText nvarchar(2000) = NULL OUTPUT,
  @BooleanSearchText nvarchar(2000) = NULL OUTPUT, @SearchType nvarchar(100) = NULL OUTPUT,
  @FreeTextQuery int = 0 OUTPUT, @AdvancedQuery int = 0 OUTPUT AS
SET NOCOUNT ON
SELECT @PrettySearchText = PrettySearchText, @BooleanSearchText = BooleanSearchText, @SearchType = SearchType,
  @FreeTextQuery = FreeTextQuery, @AdvancedQuery = AdvancedQuery
FROM dbo.FennickLibrary
WHERE LibraryKey = @LibraryKey
SELECT @LibraryKey AS LibraryKey, @PrettySearchText AS PrettySearchText, @BooleanSearchText AS BooleanSearchText,
  @SearchType AS SearchType, @FreeTextQuery AS FreeTextQuery, @AdvancedQuery AS AdvancedQuery
GO
