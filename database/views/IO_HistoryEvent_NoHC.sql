IF OBJECT_ID('dbo.IO_HistoryEvent_NoHC', 'V') IS NOT NULL DROP VIEW dbo.IO_HistoryEvent_NoHC
GO
-- Kinds of history events without those of health coverage.
CREATE VIEW dbo.IO_HistoryEvent_NoHC AS
SELECT Code, Description, CodeClass, IsDefault
FROM dbo.IO_HistoryEvent
WHERE Code NOT IN (SELECT ValueString FROM dbo.JexSysConfig
  WHERE ConfigKey LIKE 'Healthcare\Events\%' AND ValueString IS NOT NULL)
GO
