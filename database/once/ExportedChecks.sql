-- Checks themselves once knew which exports to the outside accounting system had them and their void.
IF COL_LENGTH('dbo.PRHist', 'VoidExportLogKey') IS NOT NULL
  EXEC ('INSERT INTO dbo.PR_EXPORTED_CHECK (Export, PRHistoryKey, Sign, Day, LogKey)
    SELECT ''WAGES'', H.PRHistoryKey, E.Sign, CASE WHEN E.Day > L.DateBegin THEN E.Day ELSE L.DateBegin END,
      L.LogKey
    FROM dbo.PRHist H
    CROSS APPLY (SELECT 1 AS Sign, H.ExportLogKey AS LogKey, H.CheckDate AS Day
      UNION ALL
      SELECT -1, H.VoidExportLogKey, H.VOIDDATETIME) E
    JOIN dbo.GL_EXPORT_TO_GP_LOG L ON L.LogKey = E.LogKey')
GO
