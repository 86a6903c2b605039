IF OBJECT_ID('dbo.GRID_SETUP_STATE_RATES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SETUP_STATE_RATES
GO
-- Rates and limits of one tax of a state, a row a company. Tax: SUI, SDI, SOP1, SOP2, SOP3 or FUTA.
CREATE PROCEDURE dbo.GRID_SETUP_STATE_RATES @sort nvarchar(100) = '1', @state nvarchar(4) = NULL,
  @tax nvarchar(4) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
EXEC dbo.PR_TAX_STATE_ADD @state
SELECT S.PRTaxGroupKey AS Company, G.CompanyName1 AS Name,
  CASE @tax
    WHEN 'SUI' THEN S.SUIAccount
    WHEN 'SDI' THEN S.SDIAccount
    WHEN 'SOP1' THEN S.SOP1Account
    WHEN 'SOP2' THEN S.SOP2Account
    WHEN 'SOP3' THEN S.SOP3Account
    ELSE ''
  END AS [Employer ID],
  CASE @tax
    WHEN 'SUI' THEN S.MSUIRate
    WHEN 'SDI' THEN S.MSDIRate
    WHEN 'SOP1' THEN S.MSOP1Rate
    WHEN 'SOP2' THEN S.MSOP2Rate
    WHEN 'SOP3' THEN S.MSOP3Rate
    WHEN 'FUTA' THEN S.MFUTARate
  END AS [Employer Rate],
  CASE @tax
    WHEN 'SUI' THEN S.MSUILimit
    WHEN 'SDI' THEN S.MSDILimit
    WHEN 'SOP1' THEN S.MSOP1Limit
    WHEN 'SOP2' THEN S.MSOP2Limit
    WHEN 'SOP3' THEN S.MSOP3Limit
    WHEN 'FUTA' THEN S.MFUTALimit
  END AS [Employer Limit],
  CASE @tax
    WHEN 'SUI' THEN S.ESUIRate
    WHEN 'SDI' THEN S.ESDIRate
    WHEN 'SOP1' THEN S.ESOP1Rate
    WHEN 'SOP2' THEN S.ESOP2Rate
    WHEN 'SOP3' THEN S.ESOP3Rate
    WHEN 'FUTA' THEN S.EFUTARate
  END AS [Employee Rate],
  CASE @tax
    WHEN 'SUI' THEN S.ESUILimit
    WHEN 'SDI' THEN S.ESDILimit
    WHEN 'SOP1' THEN S.ESOP1Limit
    WHEN 'SOP2' THEN S.ESOP2Limit
    WHEN 'SOP3' THEN S.ESOP3Limit
    WHEN 'FUTA' THEN S.EFUTALimit
  END AS [Employee Limit]
INTO #rows
FROM dbo.PR_TAX_STATE S
JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = S.PRTaxGroupKey
WHERE S.StateCode = @state
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
