IF OBJECT_ID('dbo.PR_BUILD_STEP02', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_STEP02
GO
-- Makes one check of all that a person earned with a company: from the taxes that the program has calculated and from
-- what is due. Only work tables change, and who has a check already keeps it, so that it can run again. It answers
-- whose pay doesn't cover the taxes, when there are no codes for an advance: they get no check.
CREATE PROCEDURE dbo.PR_BUILD_STEP02 @BatchKey int, @CheckDate datetime, @EICCode nvarchar(10) = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT L.EmployeeKey, L.PRTaxGroupKey, L.StateUC, L.WeekEnding, SUM(L.Amount) AS Earnings,
  SUM(L.Amount * C.IsSubjectADE) AS Disposable
INTO #pay
FROM dbo.PR_RUN_LINE L
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode
WHERE NOT EXISTS (SELECT * FROM dbo.PR_WORK_BUILD_CHECK K WHERE K.EmployeeKey = L.EmployeeKey
  AND K.PRTaxGroupKey = L.PRTaxGroupKey)
GROUP BY L.EmployeeKey, L.PRTaxGroupKey, L.StateUC, L.WeekEnding
SELECT EmployeeKey, PRTaxGroupKey, SUM(CASE DeductionKey WHEN 'EIC' THEN 0 ELSE DeductionAmount END) AS Taxes,
  SUM(CASE DeductionKey WHEN 'EIC' THEN DeductionAmount ELSE 0 END) AS EIC
INTO #taxes
FROM dbo.PR_WORK_BUILD_TAX_ENGINE
WHERE Responsible = 'E' AND LINEKEY > 0
GROUP BY EmployeeKey, PRTaxGroupKey
CREATE UNIQUE INDEX IX_taxes ON #taxes (EmployeeKey, PRTaxGroupKey)
-- The pay periods of which wages are paid: expenses by themselves protect nothing from creditors.
SELECT P.EmployeeKey, P.PRTaxGroupKey, P.Frequency, P.PaidWeek, P.LastDay, MIN(P.FirstDay) AS FirstDay,
  SUM(L.Disposable) AS Wages,
  ISNULL((SELECT SUM(T.DeductionAmount) FROM dbo.PR_WORK_BUILD_TAX_ENGINE T
    WHERE T.EmployeeKey = P.EmployeeKey AND T.PRTaxGroupKey = P.PRTaxGroupKey AND T.WeekEnding = P.PaidWeek
      AND T.Responsible = 'E' AND T.LINEKEY > 0 AND T.DeductionKey <> 'EIC'), 0) AS Taxes
INTO #period
FROM dbo.PR_WORK_BUILD_PERIOD P
JOIN #pay L ON L.EmployeeKey = P.EmployeeKey AND L.PRTaxGroupKey = P.PRTaxGroupKey AND L.WeekEnding = P.WeekEnding
WHERE L.Disposable <> 0
GROUP BY P.EmployeeKey, P.PRTaxGroupKey, P.Frequency, P.LastDay, P.PaidWeek
-- Bears: what there is for taxes. Deductions that are given back count, too.
SELECT E.EmployeeKey, E.PRTaxGroupKey, E.Earnings, E.Disposable, ISNULL(T.Taxes, 0) AS Taxes, ISNULL(T.EIC, 0) AS EIC,
  E.Earnings + ISNULL(T.EIC, 0) + ISNULL(B.Amount, 0) AS Bears,
  CONVERT(money, 0) AS Advance, CONVERT(money, 0) AS ADE, CONVERT(money, 0) AS ForCreditors, CONVERT(money, 0) AS Net
INTO #check
FROM (SELECT EmployeeKey, PRTaxGroupKey, SUM(Earnings) AS Earnings, SUM(Disposable) AS Disposable
  FROM #pay
  GROUP BY EmployeeKey, PRTaxGroupKey) E
LEFT JOIN #taxes T ON T.EmployeeKey = E.EmployeeKey AND T.PRTaxGroupKey = E.PRTaxGroupKey
LEFT JOIN (SELECT EmployeeKey, PRTaxGroupKey, -SUM(AmountRequired) AS Amount FROM dbo.PR_WORK_BUILD_DUE
  WHERE AmountRequired < 0 GROUP BY EmployeeKey, PRTaxGroupKey) B
  ON B.EmployeeKey = E.EmployeeKey AND B.PRTaxGroupKey = E.PRTaxGroupKey
CREATE UNIQUE INDEX IX_check ON #check (EmployeeKey, PRTaxGroupKey)

-- Pay that doesn't cover the taxes: what people have withheld beyond them is left out, federal first.
SELECT T.*, ROW_NUMBER() OVER (ORDER BY T.EmployeeKey, T.PRTaxGroupKey, T.IsState, T.LINEKEY) AS Number,
  SUM(T.Extra) OVER (PARTITION BY T.EmployeeKey, T.PRTaxGroupKey ORDER BY T.IsState, T.LINEKEY ROWS UNBOUNDED PRECEDING)
    - T.Extra AS Before, C.Taxes - C.Bears AS Missing
INTO #extra
FROM (SELECT E.*,
    CASE E.DeductionKey WHEN 'FIT' THEN 0 ELSE 1 END AS IsState,
    CASE WHEN E.DeductionAmount < X.Amount THEN E.DeductionAmount ELSE X.Amount END AS Extra
  FROM dbo.PR_WORK_BUILD_TAX_ENGINE E
  CROSS APPLY (SELECT
      CASE W42020_FederalTaxMethod WHEN 1 THEN W42020_AdditionalWithholdingAmount ELSE FedAdditionalWith END AS Amount
    FROM dbo.EmployeePRMaster M
    WHERE M.Employee_ID = E.EmployeeKey AND E.DeductionKey = 'FIT'
    UNION ALL
    SELECT AdditionalAmount
    FROM dbo.EmployeePRState S
    WHERE S.EMPLOYEE_ID = E.EmployeeKey AND S.StateCode = E.DeductionKey AND S.DeductionKey IN ('???', S.StateCode)) X
  WHERE E.Responsible = 'E' AND E.LINEKEY > 0 AND X.Amount > 0 AND E.DeductionAmount > 0) T
JOIN #check C ON C.EmployeeKey = T.EmployeeKey AND C.PRTaxGroupKey = T.PRTaxGroupKey
WHERE C.Taxes > C.Bears
DELETE #extra WHERE Before >= Missing
UPDATE #extra SET Extra = Missing - Before WHERE Before + Extra > Missing
UPDATE C SET Taxes = C.Taxes - X.Extra
FROM #check C
JOIN (SELECT EmployeeKey, PRTaxGroupKey, SUM(Extra) AS Extra FROM #extra GROUP BY EmployeeKey, PRTaxGroupKey) X
  ON X.EmployeeKey = C.EmployeeKey AND X.PRTaxGroupKey = C.PRTaxGroupKey

-- What is still missing is advanced, and taken from the next check.
UPDATE #check SET Advance = Taxes - Bears WHERE Taxes > Bears
SELECT EmployeeKey, PRTaxGroupKey
INTO #without
FROM #check
WHERE Advance > 0 AND 2 > (SELECT COUNT(*) FROM dbo.PR_ADVANCE_CODE)
DELETE C FROM #check C JOIN #without W ON W.EmployeeKey = C.EmployeeKey AND W.PRTaxGroupKey = C.PRTaxGroupKey
UPDATE #check SET ADE = Disposable - Taxes, Net = Earnings + EIC + Advance - Taxes

CREATE TABLE #share (DueKey int NOT NULL PRIMARY KEY, Due money NOT NULL, Amount money NOT NULL, Place int NOT NULL)
EXEC dbo.PR_BUILD_CLAIMS @CheckDate

BEGIN TRANSACTION
INSERT INTO dbo.PR_WORK_BUILD_CHECK (EmployeeKey, PRTaxGroupKey, Earnings, Taxes, EIC, Advance, ADE, ForCreditors, Net)
SELECT EmployeeKey, PRTaxGroupKey, Earnings, Taxes, EIC, Advance, ADE, ForCreditors, Net
FROM #check
UPDATE W
SET Amount = S.Amount, Place = S.Place,
  AmountRequired = CASE WHEN W.NetPercent IS NULL THEN W.AmountRequired ELSE S.Due END
FROM dbo.PR_WORK_BUILD_DUE W
JOIN #share S ON S.DueKey = W.DueKey
INSERT INTO dbo.PR_WORK_BUILD_TAX_ENGINE (EMGROUPKEY, PRTaxGroupKey, EmployeeKey, DeductionKey, Responsible,
  DeductionAmount, Earnings, EarningsTaxable,
  EarningsUsed, Comment50, LINEKEY, MAGMEDIA01, BRANCHKEY, WeekEnding)
SELECT EMGROUPKEY, PRTaxGroupKey, EmployeeKey, DeductionKey, Responsible, -Extra, 0, 0, 0, Comment50, -Number,
  MAGMEDIA01, BRANCHKEY, WeekEnding FROM #extra
COMMIT TRANSACTION
SELECT RTRIM(PRTaxGroupKey) + '*' + EmployeeKey AS Person FROM #without
GO
