IF OBJECT_ID('dbo.SaveAdvancedCriteria', 'P') IS NOT NULL DROP PROCEDURE dbo.SaveAdvancedCriteria
GO
-- Makes a match's advanced criteria equal to their working copy.
CREATE PROCEDURE dbo.SaveAdvancedCriteria @match char(8) AS
SET NOCOUNT ON
BEGIN TRANSACTION
DELETE dbo.QuillonCriteriaAdvance WHERE QuillonKey = @match
INSERT INTO dbo.QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Group_Number, Condition, DataValue,
  IsSpecialCriteria)
SELECT QuillonKey, Sequence, Column_ID, Group_Number, Condition, DataValue, IsSpecialCriteria
FROM dbo.WORK_QuillonCriteriaAdvance
WHERE QuillonKey = @match
UPDATE dbo.WORK_QuillonCriteriaAdvance SET Bitmap = 0 WHERE QuillonKey = @match
COMMIT TRANSACTION
GO
