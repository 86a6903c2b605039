IF OBJECT_ID('dbo.JexQuillon_EXECUTE_SPECIALCRITERIA', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexQuillon_EXECUTE_SPECIALCRITERIA
GO
-- The criteria of a match that are more than one comparison. They thin out #QuillonDetailTemp of the caller: the
-- distance from a postal code, free hours in the calendar, new employees below their hours, balances of vacation and
-- sick plans.
CREATE PROCEDURE dbo.JexQuillon_EXECUTE_SPECIALCRITERIA @match char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @order char(8), @place int, @column int, @condition nvarchar(50), @value nvarchar(255), @miles float,
  @code nvarchar(10), @percent int, @custom bit
SELECT @order = OrderKey FROM dbo.QuillonSearches WHERE QuillonKey = @match
SET @place = -1
WHILE 1 = 1
BEGIN
  SET @column = NULL
  SELECT TOP 1 @place = Sequence, @column = Column_ID, @condition = Condition, @value = DataValue
  FROM dbo.QuillonCriteriaAdvance
  WHERE QuillonKey = @match AND IsSpecialCriteria = 1 AND Sequence > @place
  ORDER BY Sequence
  IF @column IS NULL BREAK
  IF @column IN (70, 189) AND @condition = 'RADIUS'
  BEGIN
    SET @code = LEFT(@value, CHARINDEX('*', @value + '*') - 1)
    SET @miles = ISNULL(TRY_CONVERT(float, @code), 0)
    SET @code = LTRIM(SUBSTRING(@value, CHARINDEX('*', @value + '*') + 1, 10))
    DELETE #QuillonDetailTemp
    WHERE Employee_ID NOT IN (SELECT E.Employee_ID
      FROM dbo.EmployeeMaster E
      JOIN dbo.PostalCodesNear(@code, @miles) N
        ON N.PostalCode = CASE @column WHEN 70 THEN E.PostalCode ELSE E.ResidencePostalCode END)
  END
  IF @column IN (265, 266, 281)
  BEGIN
    SET @custom = CASE @column WHEN 266 THEN 0 ELSE 1 END
    SET @percent = CASE WHEN @column <> 265 THEN ISNULL(CONVERT(int, TRY_CONVERT(float, @value)), 0) ELSE 0 END
    IF @column = 265 SET @condition = '>'
    UPDATE #QuillonDetailTemp SET PercentMatch = NULL
    UPDATE T SET PercentMatch = F.PercentMatch
    FROM #QuillonDetailTemp T
    JOIN dbo.ScheduleFit(@order, @custom) F ON F.Employee_ID = T.Employee_ID
    DELETE #QuillonDetailTemp
    WHERE
      CASE
        WHEN PercentMatch IS NULL THEN 0
        WHEN @condition LIKE '%=%' AND PercentMatch = @percent THEN 1
        WHEN @condition LIKE '>%' AND PercentMatch > @percent THEN 1
        WHEN @condition LIKE '<%' AND PercentMatch < @percent THEN 1
        ELSE 0
      END = 0
  END
END
IF EXISTS (SELECT * FROM dbo.QuillonCriteriaACAWaitingPeriodSearch WHERE QuillonKey = @match)
  DELETE #QuillonDetailTemp
  WHERE Employee_ID NOT IN (SELECT M.Employee_ID
    FROM dbo.QuillonCriteriaACAWaitingPeriodSearch W
    JOIN dbo.CFG_BranchProfile B ON B.PRTaxGroupKey = W.PRTaxGroupKey
    JOIN dbo.EmployeeMaster E ON E.branch_id = B.Branch_ID
    JOIN dbo.EmployeePRMaster M ON M.Employee_ID = E.Employee_ID
    OUTER APPLY (SELECT TOP 1 G.default_aca_classification AS Class
      FROM dbo.HEALTHCARE_TAX_GROUPS G
      WHERE G.is_active = 1 AND (G.tax_group = W.PRTaxGroupKey OR G.aca_tax_group_master = 1)
      ORDER BY G.aca_tax_group_master DESC, G.calendar_year DESC) R
    CROSS APPLY (SELECT ISNULL(M.HireDateAdjusted, M.HireDate) AS Hired) D
    WHERE W.QuillonKey = @match
      AND ISNULL(M.aca_classification, R.Class) = W.ACAClassification -- few have one of their own
      AND D.Hired BETWEEN W.ACAHireDateRangeLower AND W.ACAHireDateRangeUpper
      AND W.NumOfHours > ISNULL((SELECT SUM(E.Units) FROM dbo.PRHist P
          JOIN dbo.PRHistEarn E ON E.PRHistoryKey = P.PRHistoryKey
          JOIN dbo.CodePayBill K ON K.Code = E.EARNINGSKEY AND K.IsAmountOnly = 0
          WHERE P.EmployeeKey = M.Employee_ID
            AND P.PRTaxGroupKey = W.PRTaxGroupKey
            AND P.VOIDDATETIME IS NULL
            AND E.WEEKENDING >= D.Hired
            AND E.WEEKENDING < DATEADD(week, W.NumOfWeeks, D.Hired)),
        0))
IF EXISTS (SELECT * FROM dbo.QuillonCriteriaEligibilityReportSearch WHERE QuillonKey = @match)
  DELETE #QuillonDetailTemp
  WHERE Employee_ID NOT IN (SELECT E.Employee_ID
    FROM dbo.QuillonCriteriaEligibilityReportSearch W
    JOIN dbo.EmployeeMaster E ON E.branch_id = W.BranchKey AND E.Assignment_Active_Count = 0
    JOIN (SELECT EMPLOYEEKEY, PLANTYPE, PLANCODE, SUM(EARNEDAMOUNT) AS Balance
      FROM dbo.PRVACSIC
      GROUP BY EMPLOYEEKEY, PLANTYPE, PLANCODE) B
      ON B.EMPLOYEEKEY = E.Employee_ID AND B.PLANTYPE = W.PlanType AND B.PLANCODE = W.PlanCode
    WHERE W.QuillonKey = @match
      AND CASE
          WHEN W.BalanceCondition LIKE '%=%' AND B.Balance = W.Balance THEN 1
          WHEN W.BalanceCondition LIKE '>%' AND B.Balance > W.Balance THEN 1
          WHEN W.BalanceCondition LIKE '<%' AND B.Balance < W.Balance THEN 1
          ELSE 0
        END = 1
      AND DATEADD(day, W.NumOfDays,
        (SELECT MAX(A.End_Actual_Date) FROM dbo.OrderAssignment A WHERE A.Employee_ID = E.Employee_ID))
        < CONVERT(date, GETDATE()))
GO
