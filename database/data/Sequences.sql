-- Counters that procedures raise without looking whether they are there.
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
SELECT SequenceName, 0 FROM (VALUES ('History'), ('Planner')) V (SequenceName)
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Sequence S WHERE S.SequenceName = V.SequenceName)
GO
