IF OBJECT_ID('dbo.InitializeCriteriaWorkTable', 'P') IS NOT NULL DROP PROCEDURE dbo.InitializeCriteriaWorkTable
GO
-- Makes the working copy of a match's advanced criteria. Bitmap: 0 unchanged, 1030 changed, 1031 new.
CREATE PROCEDURE dbo.InitializeCriteriaWorkTable @match char(8) AS
SET NOCOUNT ON
DELETE dbo.WORK_QuillonCriteriaAdvance WHERE QuillonKey = @match
INSERT INTO dbo.WORK_QuillonCriteriaAdvance (QuillonKey, Sequence, Bitmap, Column_ID, Group_Number, Condition,
  DataValue, IsSpecialCriteria)
SELECT QuillonKey, Sequence, 0, Column_ID, Group_Number, Condition, DataValue, IsSpecialCriteria
FROM dbo.QuillonCriteriaAdvance
WHERE QuillonKey = @match
GO
