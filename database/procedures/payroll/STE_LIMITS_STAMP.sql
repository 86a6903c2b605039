IF OBJECT_ID('dbo.STE_LIMITS_STAMP', 'P') IS NOT NULL DROP PROCEDURE dbo.STE_LIMITS_STAMP
GO
-- The statements that bring today's wage limits and rates into the tables that the setup screens show; the caller runs
-- the lines as one batch. What the agency has changed itself stays.
CREATE PROCEDURE dbo.STE_LIMITS_STAMP AS
SET NOCOUNT ON
SELECT CONVERT(nvarchar(300), 'EXEC dbo.PR_TAX_FIGURES ''' + CONVERT(char(8), GETDATE(), 112) + '''') AS line
GO
