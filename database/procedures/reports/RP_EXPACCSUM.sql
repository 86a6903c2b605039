IF OBJECT_ID('dbo.RP_EXPACCSUM', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EXPACCSUM
GO
-- What moved on a department's accounts in the seven days that end with a date: posted, and what waits.
CREATE PROCEDURE dbo.RP_EXPACCSUM @department int, @date datetime, @kind nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @from datetime, @to datetime
SET @to = DATEADD(day, DATEDIFF(day, 0, @date) + 1, 0)
SET @from = DATEADD(day, -7, @to)
SELECT D.Description AS Department, X.Part, X.Section, X.Date, ISNULL(A.Description, X.Lines) AS Account,
  ISNULL(N.Reason + CASE WHEN X.Description > '' THEN ' - ' + X.Description ELSE '' END, X.Description) AS Description,
  X.Charge, X.Credit
FROM (SELECT 1 AS Part, 'Posted' AS Section, T.transaction_date AS Date, T.Account, T.Description,
    NULLIF(T.dr_amount, 0) AS Charge, NULLIF(T.cr_amount, 0) AS Credit, NULL AS reason_id,
    CONVERT(nvarchar(110), NULL) AS Lines
  FROM dbo.GL_TRANSACTION T
  WHERE T.Department = @department AND T.transaction_date >= @from AND T.transaction_date < @to
  UNION ALL
  SELECT 2, 'Pending adjustments', P.Date, P.account, P.comment,
    CASE WHEN P.is_debit = 1 THEN P.amount END,
    CASE WHEN P.is_debit = 0 THEN P.amount END,
    P.reason_id, NULL
  FROM dbo.GL_PENDING_TARNEL P
  WHERE P.department = @department AND P.Date < @to
  UNION ALL
  SELECT 3, 'Pending transfers', R.date, NULL, R.comment,
    CASE WHEN CASE R.is_debit WHEN 1 THEN R.DepartmentFrom ELSE R.DepartmentTo END = @department THEN R.amount END,
    CASE WHEN CASE R.is_debit WHEN 1 THEN R.DepartmentTo ELSE R.DepartmentFrom END = @department THEN R.amount END,
    R.reason_id, F.Description + ' to ' + L.Description
  FROM dbo.GL_PENDING_TARNEL_TRANSFER R
  LEFT JOIN dbo.CodeAccountingSummaryClientReserve F ON F.Code = R.LineIDFrom
  LEFT JOIN dbo.CodeAccountingSummaryClientReserve L ON L.Code = R.LineIDTo
  WHERE (R.DepartmentFrom = @department OR R.DepartmentTo = @department) AND R.date < @to) X
JOIN dbo.GL_DEPARTMENT D ON D.Department = @department
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = X.Account
LEFT JOIN dbo.AccountingSummaryAdjustmentReasons N ON N.Reason_ID = X.reason_id
ORDER BY X.Part, X.Date, A.Description
GO
