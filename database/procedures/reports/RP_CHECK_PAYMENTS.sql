IF OBJECT_ID('dbo.RP_CHECK_PAYMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CHECK_PAYMENTS
GO
-- Where the money of the checks of RP_CHECKS goes: accounts by their last four digits.
CREATE PROCEDURE dbo.RP_CHECK_PAYMENTS @batch int, @taxgroup nvarchar(15), @mode int, @paytype int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT A.PRHistoryKey,
  CASE WHEN A.CHECKMETHOD LIKE 'D%' THEN 'Direct deposit' WHEN A.CHECKMETHOD LIKE 'PC%' THEN 'Paycard' ELSE 'Check' END
    + ISNULL(' to account ...' + RIGHT(NULLIF(RTRIM(A.AccountNumber), ''), 4), '') AS Description,
  A.PayAmount AS Amount
FROM dbo.CHECKS_TO_PRINT(@batch, @taxgroup, @mode, @paytype) P
JOIN dbo.PRHistPaid A ON A.PRHistoryKey = P.PRHistoryKey AND A.PayAmount <> 0
ORDER BY A.PRHistoryKey, A.PRPaidKey
GO
