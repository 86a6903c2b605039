IF OBJECT_ID('dbo.GRID_GL_EXPORT_TO_GP', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_EXPORT_TO_GP
GO
-- Accounts that the outside accounting system has for deductions and pay codes.
CREATE PROCEDURE dbo.GRID_GL_EXPORT_TO_GP @sort nvarchar(100) = '2,3' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT GL_EXPORT_TO_GP_MAPPING_ID AS ID, TypeDed AS Type, Deduction AS [Deduction / Pay Bill Code], Account,
  account_balance AS [Account Balance], Branch, Company AS [Tax Group]
INTO #rows FROM dbo.GL_EXPORT_TO_GP_MAPPING
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
