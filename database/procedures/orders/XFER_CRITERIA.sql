IF OBJECT_ID('dbo.XFER_CRITERIA', 'P') IS NOT NULL DROP PROCEDURE dbo.XFER_CRITERIA
GO
-- Takes the criteria of one order's match over to the match of another.
CREATE PROCEDURE dbo.XFER_CRITERIA @source char(8), @target char(8) AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @from char(8), @to char(8)
SELECT @from = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @source
SELECT @to = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @target
IF @from IS NULL OR @to IS NULL OR @from = @to RETURN
BEGIN TRANSACTION
DELETE dbo.QuillonCriteriaQuick WHERE QuillonKey = @to
DELETE dbo.QuillonCriteriaAdvance WHERE QuillonKey = @to
INSERT INTO dbo.QuillonCriteriaQuick (QuillonKey, Sequence, Column_ID, Group_Number, Condition, DataValue)
SELECT @to, Sequence, Column_ID, Group_Number, Condition, DataValue
FROM dbo.QuillonCriteriaQuick
WHERE QuillonKey = @from
INSERT INTO dbo.QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Group_Number, Condition, DataValue,
  IsSpecialCriteria)
SELECT @to, Sequence, Column_ID, Group_Number, Condition, DataValue, IsSpecialCriteria
FROM dbo.QuillonCriteriaAdvance
WHERE QuillonKey = @from
COMMIT TRANSACTION
GO
