IF OBJECT_ID('dbo.PR_BUILD_NET', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_NET
GO
-- Which part of its net each branch of a check pays, for the caller's #check (PRHistoryKey): its wages less the taxes
-- and deductions that it bears, as the ledger has them.
CREATE PROCEDURE dbo.PR_BUILD_NET AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.PRHistNet (PRHistoryKey, Branch, Amount)
SELECT H.PRHistoryKey, COALESCE(L.BranchKey, H.BranchKey, ''), SUM(L.Amount)
FROM #check C
JOIN dbo.PRHist H ON H.PRHistoryKey = C.PRHistoryKey
CROSS APPLY (SELECT E.BranchKey, E.Amount FROM dbo.PRHistEarn E WHERE E.PRHistoryKey = H.PRHistoryKey
  UNION ALL
  SELECT D.BranchKey, -D.Amount FROM dbo.PRHistDed D WHERE D.PRHistoryKey = H.PRHistoryKey AND D.Responsible = 'E') L
GROUP BY H.PRHistoryKey, COALESCE(L.BranchKey, H.BranchKey, '')
GO
