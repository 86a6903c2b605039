IF OBJECT_ID('dbo.EMANAGE_SPACEUSED', 'P') IS NOT NULL DROP PROCEDURE dbo.EMANAGE_SPACEUSED
GO
-- How full the files of this database are, in percent: DATA or LOG. Servers whose files grow by themselves answer 0.
CREATE PROCEDURE dbo.EMANAGE_SPACEUSED @what nvarchar(4) AS
SET NOCOUNT ON
IF OBJECT_ID('sys.sysfiles') IS NULL
  SELECT 0 AS PercentUsed
ELSE
  SELECT ISNULL((SELECT CONVERT(int,
        100.0 * SUM(CONVERT(decimal(18,2), FILEPROPERTY(name, 'SpaceUsed')))
          / NULLIF(SUM(CONVERT(decimal(18,2), size)), 0))
      FROM sysfiles
      WHERE (status & 64 = 64 AND @what = 'LOG') OR (status & 64 = 0 AND @what = 'DATA')),
    0) AS PercentUsed
GO
