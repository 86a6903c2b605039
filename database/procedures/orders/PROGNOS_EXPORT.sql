-- Hands an assignment over to a company in the forecasting program. It comes with that program: what
-- is there stays.
IF OBJECT_ID('dbo.PROGNOS_EXPORT', 'P') IS NULL
EXEC ('CREATE PROCEDURE dbo.PROGNOS_EXPORT @assignment char(8), @company nvarchar(50) AS
RAISERROR (''Prognos is not installed on this server.'', 16, 1)')
GO
