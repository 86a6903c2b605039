IF OBJECT_ID('dbo.PR_UPDATE_TOTALS', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_UPDATE_TOTALS
GO
-- Called after an employee's checks or benefits were changed by hand. Totals are always added up from the history, so
-- that there is nothing to renew.
CREATE PROCEDURE dbo.PR_UPDATE_TOTALS @mode char(1) = 'S', @employee char(8) = NULL, @batch int = 0 AS
SET NOCOUNT ON
GO
