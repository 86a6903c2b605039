IF OBJECT_ID('dbo.WageBurden') IS NOT NULL DROP FUNCTION dbo.WageBurden
GO
-- What an employer pays on top of wages, in percent: as the branch estimates it (its "Margin Estimator"), else social
-- security, Medicare, unemployment and workers' compensation. Hourly: the premium of codes that are charged by the hour.
-- Every estimated margin comes from here.
CREATE FUNCTION dbo.WageBurden (@branch nvarchar(8), @wcCode nvarchar(10)) RETURNS TABLE AS RETURN (
SELECT CASE
    WHEN B.Gross_Profit_Estimator > 0 THEN CONVERT(decimal(9,4), B.Gross_Profit_Estimator)
    ELSE CONVERT(decimal(9,4), ISNULL(G.EmployerOASDIRate + G.EmployerMEDRate, 7.65)
      + ISNULL((SELECT MAX(T.MSUIRate + T.MFUTARate)
          FROM dbo.PR_TAX_STATE T
          WHERE T.StateCode = B.StateCode AND T.PRTaxGroupKey = B.PRTaxGroupKey), 0)
      + ISNULL((SELECT MAX(PercentRate)
          FROM dbo.WCCODE_RATE
          WHERE WCCODE = @wcCode AND PRTAXGROUPKEY = B.PRTaxGroupKey), 0))
  END AS Burden,
  CASE WHEN B.Gross_Profit_Estimator > 0 THEN 0 ELSE ISNULL((SELECT MAX(HoursAmount)
    FROM dbo.WCCODE_RATE
    WHERE WCCODE = @wcCode AND PRTAXGROUPKEY = B.PRTaxGroupKey AND Calculation = 'H'), 0) END AS Hourly
FROM (SELECT 1 AS One) X
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = @branch
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey
)
GO
