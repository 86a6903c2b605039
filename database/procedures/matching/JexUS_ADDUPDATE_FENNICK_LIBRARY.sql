IF OBJECT_ID('dbo.JexUS_ADDUPDATE_FENNICK_LIBRARY', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_ADDUPDATE_FENNICK_LIBRARY
GO
-- Saves a search in the user's library: as a new entry, or in place of an older one, whose description stays. For
-- TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexUS_ADDUPDATE_FENNICK_LIBRARY @SearchKey nvarchar(8), @LibraryKey nvarchar(8), @SaveAs int,
  @UserID nvarchar(36), @Description nvarchar(50), @BooleanSearch nvarchar(2000),
  @PrettySearchText nvarchar(2000), @SearchType nvarchar(100), @FreeTextQuery int, @AdvancedQuery int,
  @ReturnKey nvarchar(8) = NULL OUTPUT AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @next bigint
SET @ReturnKey = @LibraryKey
BEGIN TRANSACTION
IF @SaveAs = 0
  UPDATE dbo.FennickLibrary
  SET BooleanSearchText = @BooleanSearch, PrettySearchText = @PrettySearchText, SearchType = @SearchType,
    FreeTextQuery = @FreeTextQuery, AdvancedQuery = @AdvancedQuery
  WHERE LibraryKey = @LibraryKey
IF @SaveAs = 1 OR @@ROWCOUNT = 0
BEGIN
  IF NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = 'FennickLibrary')
    INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
    VALUES ('FennickLibrary', 0)
  UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'FennickLibrary'
  SET @ReturnKey = RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8)
  INSERT INTO dbo.FennickLibrary (LibraryKey, Description, UserID, BooleanSearchText, PrettySearchText, SearchType,
    FreeTextQuery, AdvancedQuery)
  VALUES (@ReturnKey, ISNULL(NULLIF(@Description, ''), LEFT(@PrettySearchText, 50)), @UserID, @BooleanSearch,
    @PrettySearchText, @SearchType, @FreeTextQuery, @AdvancedQuery)
END
UPDATE dbo.FennickRecentSearches SET LibraryKey = @ReturnKey WHERE SearchKey = @SearchKey
COMMIT TRANSACTION
SELECT @SearchKey AS SearchKey, @LibraryKey AS LibraryKey, @SaveAs AS SaveAs, @UserID AS UserID,
  @Description AS Description, @BooleanSearch AS BooleanSearch, @PrettySearchText AS PrettySearchText,
  @SearchType AS SearchType, @FreeTextQuery AS FreeTextQuery, @AdvancedQuery AS AdvancedQuery, @ReturnKey AS ReturnKey
GO
