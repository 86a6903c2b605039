-- The companies in the forecasting program: code, name, number. It comes with that program: what
-- is there stays.
IF OBJECT_ID('dbo.PROGNOS_COMPANY_LIST', 'P') IS NULL
EXEC ('CREATE PROCEDURE dbo.PROGNOS_COMPANY_LIST AS RAISERROR (''Prognos is not installed on this server.'', 16, 1)')
GO
