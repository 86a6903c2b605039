IF OBJECT_ID('dbo.PR_BUILD_PRETAX_AGAIN', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_PRETAX_AGAIN
GO
-- Some pay can't bear all that was to be taken before taxes. It answers these people, forgets their checks and lowers
-- the deductions; their taxes rise by that and are calculated anew, until both fit. Nobody: the checks are ready.
CREATE PROCEDURE dbo.PR_BUILD_PRETAX_AGAIN AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT EmployeeKey, PRTaxGroupKey, SUM(PretaxAmount) AS Tried, SUM(PretaxAmount - Amount) AS Missing,
  MAX(PretaxTried) AS TriedBefore,
  MAX(PretaxMissing) AS MissingBefore
INTO #short
FROM dbo.PR_WORK_BUILD_DUE
WHERE PretaxAmount > 0
GROUP BY EmployeeKey, PRTaxGroupKey
HAVING SUM(PretaxAmount) > SUM(Amount)

-- What is missing grows faster than what is tried. The line through two tries meets zero close to the answer, but for
-- rounded taxes: a cent more is tried, and the last ones are taken off as they are missing. So no check is over a cent.
SELECT EmployeeKey, PRTaxGroupKey, Tried, Missing, CASE
    WHEN Missing > 0.02 AND MissingBefore > Missing
      THEN Tried - ROUND(Missing * (TriedBefore - Tried) / (MissingBefore - Missing), 2, 1) + 0.01
    ELSE Tried - Missing
  END AS Most
INTO #again
FROM #short

BEGIN TRANSACTION
UPDATE W
SET PretaxTried = A.Tried, PretaxMissing = A.Missing,
  PretaxAmount =
    CASE
      WHEN D.UpTo <= A.Most THEN W.PretaxAmount
      WHEN D.UpTo - W.PretaxAmount >= A.Most THEN 0
      ELSE A.Most - D.UpTo + W.PretaxAmount
    END
FROM dbo.PR_WORK_BUILD_DUE W
JOIN (SELECT DueKey,
    SUM(PretaxAmount) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey ORDER BY Place, DueKey
      ROWS UNBOUNDED PRECEDING) AS UpTo
  FROM dbo.PR_WORK_BUILD_DUE
  WHERE PretaxAmount > 0) D ON D.DueKey = W.DueKey
JOIN #again A ON A.EmployeeKey = W.EmployeeKey AND A.PRTaxGroupKey = W.PRTaxGroupKey
DELETE W FROM dbo.PR_WORK_BUILD_DEDUCTION W JOIN #again A ON A.EmployeeKey = W.EmployeeKey
  AND A.PRTaxGroupKey = W.PRTaxGroupKey
DELETE W FROM dbo.PR_WORK_BUILD_TAX_ENGINE W JOIN #again A ON A.EmployeeKey = W.EmployeeKey
  AND A.PRTaxGroupKey = W.PRTaxGroupKey
DELETE W FROM dbo.PR_WORK_BUILD_CHECK W JOIN #again A ON A.EmployeeKey = W.EmployeeKey
  AND A.PRTaxGroupKey = W.PRTaxGroupKey
EXEC dbo.PR_BUILD_PRETAX
COMMIT TRANSACTION
SELECT RTRIM(PRTaxGroupKey) + '*' + EmployeeKey FROM #again
GO
