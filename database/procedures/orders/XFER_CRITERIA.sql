IF OBJECT_ID('dbo.XFER_CRITERIA', 'P') IS NOT NULL DROP PROCEDURE dbo.XFER_CRITERIA
GO
-- Takes the criteria of one order's match over to the match of another.
CREATE PROCEDURE dbo.XFER_CRITERIA @source char(8), @target char(8) AS
SET NOCOUNT ON
DECLARE @from char(8), @to char(8)
SELECT @from = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @source
SELECT @to = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @target
IF @from IS NOT NULL AND @to IS NOT NULL EXEC dbo.QUILLON_CRITERIA_COPY @from, @to
GO
