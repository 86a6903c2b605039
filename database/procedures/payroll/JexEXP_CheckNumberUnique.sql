IF OBJECT_ID('dbo.JexEXP_CheckNumberUnique', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_CheckNumberUnique
GO
-- The highest number that a checkbook has used for checks (CHECKS), deposit slips (DIRECT) or paycard slips (PAYCARD).
CREATE PROCEDURE dbo.JexEXP_CheckNumberUnique @checkbook nvarchar(20), @kind nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL((SELECT TOP 1 TRY_CONVERT(int, R.CheckNumber)
  FROM dbo.GL_CHECKBOOK_REGISTER R
  LEFT JOIN dbo.PRHist H ON H.PRHistoryKey = R.PRHistoryKey
  CROSS APPLY dbo.PaycheckKind(H.CashAmount, H.CheckAmount, H.DirectDepositAmount) K
  WHERE R.CheckbookKey = @checkbook AND R.Type IN ('PR', 'AP') AND R.CheckNumber > ''
    AND R.CheckNumber NOT LIKE '%[^0-9]%'
    AND CASE WHEN H.PRHistoryKey IS NULL THEN 'CHECKS' ELSE K.Kind END = @kind
  ORDER BY R.CheckNumber DESC), 0) AS Number
GO
