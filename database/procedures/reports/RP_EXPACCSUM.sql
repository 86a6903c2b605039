IF OBJECT_ID('dbo.RP_EXPACCSUM', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EXPACCSUM
GO
-- What moved on a department's accounts in the seven days that end with a date: what was posted then or for then, and
-- what waits. Before it what is left of each reserve of the client, and of the profit: adjustments and transfers, what
-- customers paid into it, and checks that were requested from it.
CREATE PROCEDURE dbo.RP_EXPACCSUM @department int, @date datetime, @kind nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @from datetime, @to datetime
SET @to = DATEADD(day, DATEDIFF(day, 0, @date) + 1, 0)
SET @from = DATEADD(day, -7, @to)
SELECT Corporation, reserve_id, transaction_date AS Day, cr_amount - dr_amount AS Amount
INTO #move
FROM dbo.GL_TRANSACTION
WHERE Department = @department AND reserve_id > 0
UNION ALL
SELECT P.Corporation, P.reserve_id, E.Day, E.Amount
FROM dbo.AR_PAYMENT P
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = P.document_id
CROSS APPLY (VALUES (P.document_date, P.amount_transfer), (D.VoidDate, -P.amount_transfer)) E (Day, Amount)
WHERE P.Department = @department AND P.reserve_id > 0
UNION ALL
SELECT S.Corporation, L.reserve_id, E.Day, E.Amount
FROM dbo.AP_DOCUMENT_DETAIL L
JOIN dbo.AP_DOCUMENT D ON D.document_id = L.document_id
CROSS APPLY (SELECT TOP 1 Corporation, Department
  FROM dbo.GL_SUBLEDGER
  WHERE module = 'AP' AND source_key = RTRIM(D.document_id) AND branch_id = ISNULL(L.branch_id, D.branch_id)) S
CROSS APPLY (VALUES (D.document_date, -L.Amount), (D.VoidDate, L.Amount)) E (Day, Amount)
WHERE L.reserve_id > 0 AND S.Department = @department
SELECT D.Description AS Department, X.Part, X.Section, X.Date, ISNULL(A.Description, X.Lines) AS Account,
  ISNULL(N.Reason + CASE WHEN X.Description > '' THEN ' - ' + X.Description ELSE '' END, X.Description) AS Description,
  X.Charge, X.Credit, X.Balance
FROM (SELECT 0 AS Part, 'Reserves' AS Section, CONVERT(datetime, NULL) AS Date, CONVERT(int, NULL) AS Account,
    'Before: ' + CONVERT(nvarchar(20), SUM(CASE WHEN M.Day < @from THEN M.Amount ELSE 0 END), 1) AS Description,
    -SUM(CASE WHEN M.Day >= @from AND M.Amount < 0 THEN M.Amount END) AS Charge,
    SUM(CASE WHEN M.Day >= @from AND M.Amount > 0 THEN M.Amount END) AS Credit, CONVERT(int, NULL) AS reason_id,
    R.Description
      + CASE WHEN (SELECT COUNT(DISTINCT Corporation) FROM #move) > 1 THEN ', ' + C.Description ELSE '' END AS Lines,
    SUM(M.Amount) AS Balance
  FROM #move M
  JOIN dbo.CodeAccountingSummaryClientReserve R ON R.Code = M.reserve_id
  LEFT JOIN dbo.GL_CORPORATION C ON C.Corporation = M.Corporation
  WHERE M.Day < @to
  GROUP BY R.Code, R.Description, M.Corporation, C.Description
  HAVING SUM(M.Amount) <> 0 OR MAX(M.Day) >= @from
  UNION ALL
  SELECT 1, 'Posted', T.transaction_date, T.Account, T.Description, NULLIF(T.dr_amount, 0), NULLIF(T.cr_amount, 0),
    NULL, NULL, NULL
  FROM dbo.GL_TRANSACTION T
  WHERE T.Department = @department
    AND T.transaction_date < @to
    AND (T.transaction_date >= @from
      OR T.journal_id IN (SELECT J.journal_id
        FROM dbo.GL_JOURNAL J
        JOIN dbo.GL_BATCH B ON B.batch_id = J.batch_id
        WHERE B.posted_timestamp >= @from AND B.posted_timestamp < @to))
  UNION ALL
  SELECT 2, 'Pending adjustments', P.Date, P.account, P.comment,
    CASE WHEN P.is_debit = 1 THEN P.amount END,
    CASE WHEN P.is_debit = 0 THEN P.amount END,
    P.reason_id, NULL, NULL
  FROM dbo.GL_PENDING_TARNEL P
  WHERE P.department = @department AND P.Date < @to
  UNION ALL
  SELECT 3, 'Pending transfers', R.date, NULL, R.comment,
    CASE WHEN CASE R.is_debit WHEN 1 THEN R.DepartmentFrom ELSE R.DepartmentTo END = @department THEN R.amount END,
    CASE WHEN CASE R.is_debit WHEN 1 THEN R.DepartmentTo ELSE R.DepartmentFrom END = @department THEN R.amount END,
    R.reason_id, F.Description + ' to ' + L.Description, NULL
  FROM dbo.GL_PENDING_TARNEL_TRANSFER R
  LEFT JOIN dbo.CodeAccountingSummaryClientReserve F ON F.Code = R.LineIDFrom
  LEFT JOIN dbo.CodeAccountingSummaryClientReserve L ON L.Code = R.LineIDTo
  WHERE (R.DepartmentFrom = @department OR R.DepartmentTo = @department) AND R.date < @to
  UNION ALL
  SELECT 4, 'Pending check requests', V.document_date, NULL, V.Description, L.Amount, NULL, NULL, R.Description, NULL
  FROM dbo.AP_PENDING_DOCUMENT_DETAIL L
  JOIN dbo.AP_PENDING_DOCUMENT V ON V.document_id = L.document_id
  JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = ISNULL(L.branch_id, V.branch_id) AND B.Department = @department
  JOIN dbo.CodeAccountingSummaryClientReserve R ON R.Code = L.reserve_id
  WHERE V.document_date < @to) X
JOIN dbo.GL_DEPARTMENT D ON D.Department = @department
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = X.Account
LEFT JOIN dbo.AccountingSummaryAdjustmentReasons N ON N.Reason_ID = X.reason_id
ORDER BY X.Part, X.Date, A.Description, X.Lines
GO
