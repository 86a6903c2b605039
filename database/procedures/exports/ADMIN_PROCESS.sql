IF OBJECT_ID('dbo.ADMIN_PROCESS', 'P') IS NOT NULL DROP PROCEDURE dbo.ADMIN_PROCESS
GO
-- Runs an administrative process and answers what it has done. PRHCUPD01: from the hours paid in a period, who must be
-- offered health coverage. BNROLLOVER: leave above a plan's carry-over maximum is lost on that day.
CREATE PROCEDURE dbo.ADMIN_PROCESS @process nvarchar(20), @group nvarchar(15) = NULL, @start datetime = NULL,
  @end datetime = NULL AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @count int, @master nvarchar(15)
IF @process = 'PRHCUPD01'
BEGIN
  -- All companies together are evaluated by the rules of the one that leads them.
  IF @group = '(CMB)'
    SET @master = (SELECT TOP 1 tax_group
                   FROM dbo.HEALTHCARE_TAX_GROUPS
                   WHERE aca_tax_group_master = 1 AND is_active = 1
                   ORDER BY calendar_year DESC)
  SELECT H.EmployeeKey, K.tax_group,
    CASE WHEN @master IS NULL THEN 0 ELSE 1 END AS IsCombined,
    SUM(E.Units) AS Hours,
    ISNULL(NULLIF(MAX(G.measurement_hours), 0), 30 * (DATEDIFF(day, @start, @end) + 1) / 7) AS Needed,
    MAX(G.eligibility_warning_threshold) AS Warning
  INTO #hours
  FROM dbo.PRHist H
  CROSS APPLY (SELECT ISNULL(@master, H.PRTaxGroupKey) AS tax_group) K
  JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey AND E.WEEKENDING >= @start AND E.WEEKENDING <= @end
  JOIN dbo.CodePayBill C ON C.Code = E.EARNINGSKEY AND C.is_healthcare_hours = 1
  LEFT JOIN dbo.HEALTHCARE_TAX_GROUPS G
    ON G.tax_group = K.tax_group AND G.calendar_year = YEAR(@end) AND G.is_active = 1
  WHERE H.VOIDDATETIME IS NULL AND (@master IS NOT NULL OR @group IN ('(ALL)', H.PRTaxGroupKey))
  GROUP BY H.EmployeeKey, K.tax_group
  SET @count = @@ROWCOUNT
  BEGIN TRANSACTION
  DELETE S
  FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S
  JOIN #hours H ON H.EmployeeKey = S.employee_id AND H.tax_group = S.tax_group AND H.IsCombined = S.IsCombinedTaxGroups
  WHERE S.ACA_Report_Period = 'C'
  INSERT INTO dbo.HEALTHCARE_EMPLOYEE_SUMMARIES (employee_id, tax_group, IsCombinedTaxGroups, ACA_Report_Period,
    measurement_period_begin, measurement_period_end, eligibility_status, eligibility_hours, coverage_status,
    Last_ACA_Eval, modify_timestamp)
  SELECT H.EmployeeKey, H.tax_group, H.IsCombined, 'C', @start, @end,
    CASE WHEN H.Hours >= H.Needed THEN 'E' WHEN H.Hours >= H.Needed - H.Warning THEN 'W' ELSE 'N' END,
    H.Hours,
    CASE
      WHEN EXISTS (SELECT * FROM dbo.PRHISTHEALTHCARE C
        JOIN dbo.PRHist P ON P.PRHistoryKey = C.payroll_id AND P.VOIDDATETIME IS NULL
        WHERE P.EmployeeKey = H.EmployeeKey
          AND C.WEEKENDING >= @start
          AND C.WEEKENDING <= @end
          AND C.employee_amount > 0) THEN 'C'
      ELSE 'N'
    END,
    GETDATE(), GETDATE()
  FROM #hours H
  COMMIT TRANSACTION
  SELECT 'Health coverage was updated for ' + RTRIM(@count) + ' employees.' AS Message
END
ELSE IF @process = 'BNROLLOVER'
BEGIN
  INSERT INTO dbo.PRVACSIC (EMPLOYEEKEY, PRTAXGROUPKEY, BRANCHKEY, PLANTYPE, PLANCODE, SOURCE, EARNEDAMOUNT,
    UNEARNEDAMOUNT, EARNINGSDATE, ENTRYDATE, COMMENT)
  SELECT V.EMPLOYEEKEY, V.PRTAXGROUPKEY, MAX(V.BRANCHKEY), V.PLANTYPE, V.PLANCODE, 'ROLLOVER',
    P.RolloverMax - SUM(V.EARNEDAMOUNT), 0, @start, GETDATE(), 'Over the rollover limit'
  FROM dbo.PRVACSIC V
  JOIN (SELECT 'Vacation' AS PlanType, Code, RolloverMax FROM dbo.CodeVacation
    UNION ALL SELECT 'Sick', Code, RolloverMax FROM dbo.CodeSick) P ON P.PlanType = V.PLANTYPE AND P.Code = V.PLANCODE
    AND P.RolloverMax > 0
  WHERE @group IN ('(ALL)', V.PRTAXGROUPKEY) AND V.EARNINGSDATE < DATEADD(day, 1, @start)
  GROUP BY V.EMPLOYEEKEY, V.PRTAXGROUPKEY, V.PLANTYPE, V.PLANCODE, P.RolloverMax
  HAVING SUM(V.EARNEDAMOUNT) > P.RolloverMax
  SET @count = @@ROWCOUNT
  SELECT 'Leave balances were reduced to the rollover limit in ' + RTRIM(@count) + ' cases.' AS Message
END
ELSE
  RAISERROR ('This administrative process does not exist.', 16, 1)
GO
