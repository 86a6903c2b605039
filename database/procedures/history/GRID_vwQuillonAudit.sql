IF OBJECT_ID('dbo.GRID_vwQuillonAudit', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwQuillonAudit
GO
-- What was done with a match.
CREATE PROCEDURE dbo.GRID_vwQuillonAudit @sort nvarchar(100) = '1 DESC', @match char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Change_DateTime AS Date, Change_User AS [User], Action_Performed AS Action, AuditKey AS [History ID] INTO #rows
FROM dbo.QuillonAuditTrail
WHERE QuillonKey = @match
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
