IF OBJECT_ID('dbo.PR_TAX_STATE_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_TAX_STATE_ADD
GO
-- Gives every company its record of a state, with the rates of a new employer. It is switched on when the company pays
-- there.
CREATE PROCEDURE dbo.PR_TAX_STATE_ADD @state nvarchar(4) AS
SET NOCOUNT ON
INSERT INTO dbo.PR_TAX_STATE (PRTaxGroupKey, StateCode,
  MFUTARate, MFUTALimit, EFUTARate, EFUTALimit, MSUIRate, MSUILimit, ESUIRate, ESUILimit, MSDIRate, MSDILimit, ESDIRate,
  ESDILimit,
  MSOP1Rate, MSOP1Limit, ESOP1Rate, ESOP1Limit, MSOP2Rate, MSOP2Limit, ESOP2Rate, ESOP2Limit, MSOP3Rate, MSOP3Limit,
  ESOP3Rate, ESOP3Limit)
SELECT G.PRTaxGroupKey, F.State,
  F.MFUTARate, F.MFUTALimit, F.EFUTARate, F.EFUTALimit, F.MSUIRate, F.MSUILimit, F.ESUIRate, F.ESUILimit, F.MSDIRate,
  F.MSDILimit, F.ESDIRate, F.ESDILimit,
  F.MSOP1Rate, F.MSOP1Limit, F.ESOP1Rate, F.ESOP1Limit, F.MSOP2Rate, F.MSOP2Limit, F.ESOP2Rate, F.ESOP2Limit,
  F.MSOP3Rate, F.MSOP3Limit, F.ESOP3Rate, F.ESOP3Limit
FROM dbo.PR_TAX_GROUP G JOIN dbo.PR_TAX_FIGURE_USSTATE F ON F.Origin = 'GIVEN' AND F.State = @state
WHERE NOT EXISTS (SELECT * FROM dbo.PR_TAX_STATE S WHERE S.PRTaxGroupKey = G.PRTaxGroupKey AND S.StateCode = F.State)
GO
