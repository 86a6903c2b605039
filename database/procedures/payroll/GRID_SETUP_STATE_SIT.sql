IF OBJECT_ID('dbo.GRID_SETUP_STATE_SIT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SETUP_STATE_SIT
GO
-- Income tax of a state, a row a company.
CREATE PROCEDURE dbo.GRID_SETUP_STATE_SIT @sort nvarchar(100) = '1', @state nvarchar(4) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
EXEC dbo.PR_TAX_STATE_ADD @state
SELECT S.PRTaxGroupKey AS Company, G.CompanyName1 AS Name, S.SITAccount AS [Employer ID],
  CONVERT(int, S.IsActive) AS Active, CONVERT(int, S.IsVisible) AS Visible, CONVERT(int, S.HaveNexus) AS Nexus
INTO #rows
FROM dbo.PR_TAX_STATE S
JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = S.PRTaxGroupKey
WHERE S.StateCode = @state
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
