-- Counters that procedures raise without looking whether they are there.
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
SELECT SequenceName, 0 FROM (VALUES ('History'), ('Planner')) V (SequenceName)
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Sequence S WHERE S.SequenceName = V.SequenceName)
GO
-- The payroll service takes file numbers from 51 on.
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
SELECT 'ADP number', 50
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = 'ADP number')
UPDATE dbo.CFG_Sequence SET LastValue = 50 WHERE SequenceName = 'ADP number' AND LastValue < 50
GO
