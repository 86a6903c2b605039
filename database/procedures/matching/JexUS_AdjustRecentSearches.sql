IF OBJECT_ID('dbo.JexUS_AdjustRecentSearches', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_AdjustRecentSearches
GO
-- Keeps a user's latest 20 searches, and deletes the others with their hits. One that has hits is still open, perhaps over
-- a weekend; after a week the program has ended without closing it. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexUS_AdjustRecentSearches @UserID nvarchar(36) AS
SET NOCOUNT, XACT_ABORT ON
SELECT SearchKey INTO #old
FROM (SELECT SearchKey, SearchDateTime, ROW_NUMBER() OVER (ORDER BY SearchDateTime DESC, SearchKey DESC) AS Place
  FROM dbo.FennickRecentSearches WHERE UserID = @UserID) S
WHERE Place > 20
  AND (SearchDateTime < DATEADD(day, -7, GETDATE())
    OR NOT EXISTS (SELECT * FROM dbo.WORK_FennickResults W WHERE W.SearchKey = S.SearchKey))
BEGIN TRANSACTION
DELETE dbo.WORK_FennickResults WHERE SearchKey IN (SELECT SearchKey FROM #old)
DELETE dbo.FennickRecentSearches WHERE SearchKey IN (SELECT SearchKey FROM #old)
COMMIT TRANSACTION
SELECT @UserID AS UserID
GO
