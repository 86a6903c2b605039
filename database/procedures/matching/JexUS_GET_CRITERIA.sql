IF OBJECT_ID('dbo.JexUS_GET_CRITERIA', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_GET_CRITERIA
GO
-- A recent search. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexUS_GET_CRITERIA @SearchKey nvarchar(8), @LibraryKey nvarchar(8) = NULL OUTPUT,
  @PrettySearchText nvarchar(2000) = NULL OUTPUT, @BooleanSearchText nvarchar(2000) = NULL OUTPUT,
  @SearchType nvarchar(100) = NULL OUTPUT,
  @FreeTextQuery int = 0 OUTPUT, @AdvancedQuery int = 0 OUTPUT AS
SET NOCOUNT ON
SELECT @LibraryKey = LibraryKey, @PrettySearchText = PrettySearchText, @BooleanSearchText = BooleanSearchText,
  @SearchType = SearchType, @FreeTextQuery = FreeTextQuery, @AdvancedQuery = AdvancedQuery
FROM dbo.FennickRecentSearches
WHERE SearchKey = @SearchKey
SELECT @SearchKey AS SearchKey, @LibraryKey AS LibraryKey, @PrettySearchText AS PrettySearchText,
  @BooleanSearchText AS BooleanSearchText, @SearchType AS SearchType, @FreeTextQuery AS FreeTextQuery,
  @AdvancedQuery AS AdvancedQuery
GO
