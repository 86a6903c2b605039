IF OBJECT_ID('dbo.WC_DETAIL_DISPLAY', 'P') IS NOT NULL DROP PROCEDURE dbo.WC_DETAIL_DISPLAY
GO
-- A workers' compensation code in words, and its rate for the company of a branch.
CREATE PROCEDURE dbo.WC_DETAIL_DISPLAY @code nvarchar(10), @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(W.WCCode) + ' - ' + RTRIM(W.Description50) AS Code,
  CASE R.Calculation WHEN 'H' THEN CONVERT(nvarchar(20), R.HoursAmount) + ' an hour'
    ELSE ISNULL(CONVERT(nvarchar(20), R.PercentRate) + ' percent', '') END AS Rate
FROM dbo.WCCode W
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = @branch
LEFT JOIN dbo.WCCODE_RATE R ON R.WCCODE = W.WCCode AND R.PRTAXGROUPKEY = B.PRTaxGroupKey
WHERE W.WCCode = @code
GO
