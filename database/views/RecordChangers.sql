IF OBJECT_ID('dbo.RecordChangers') IS NOT NULL DROP VIEW dbo.RecordChangers
GO
-- Who has changed a record, and when. What was changed may be somebody's pay: GRID_vwHistorySystem tells it to whoever
-- may know.
CREATE VIEW dbo.RecordChangers AS
SELECT ChangeKey, Context, RecordKey, ChangeDatetime, ChangeUser FROM dbo.RecordChange
GO
