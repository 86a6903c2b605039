IF OBJECT_ID('dbo.JexUS_ADDUPDATE_RECENTSEARCH', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_ADDUPDATE_RECENTSEARCH
GO
-- Keeps a search among the user's recent ones; its key comes back. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexUS_ADDUPDATE_RECENTSEARCH @UserID nvarchar(36), @LibraryKey nvarchar(8),
  @BooleanSearch nvarchar(2000), @PrettySearchText nvarchar(2000), @SearchType nvarchar(100), @FreeTextQuery int,
  @AdvancedQuery int, @ReturnKey nvarchar(8) = NULL OUTPUT AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @next bigint
BEGIN TRANSACTION
IF NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = 'FennickRecentSearches')
  INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
  VALUES ('FennickRecentSearches', 0)
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'FennickRecentSearches'
SET @ReturnKey = RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8)
INSERT INTO dbo.FennickRecentSearches (SearchKey, LibraryKey, UserID, PrettySearchText, BooleanSearchText, SearchType,
  FreeTextQuery, AdvancedQuery)
VALUES (@ReturnKey, NULLIF(@LibraryKey, ''), @UserID, @PrettySearchText, @BooleanSearch, @SearchType, @FreeTextQuery,
  @AdvancedQuery)
COMMIT TRANSACTION
SELECT @UserID AS UserID, @LibraryKey AS LibraryKey, @BooleanSearch AS BooleanSearch,
  @PrettySearchText AS PrettySearchText, @SearchType AS SearchType, @FreeTextQuery AS FreeTextQuery,
  @AdvancedQuery AS AdvancedQuery, @ReturnKey AS ReturnKey
GO
