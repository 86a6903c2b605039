IF OBJECT_ID('dbo.PR_TAX_FIGURES', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_TAX_FIGURES
GO
-- Brings the tax figures of a day into the tables that payroll and its screens use. What the agency has changed there
-- stays: it differs from what these tables were given last. Before the first day of a figure the earliest one counts.
CREATE PROCEDURE dbo.PR_TAX_FIGURES @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION
SELECT DeductionKey, Description50,
  CASE WHEN @date > DateTo THEN 0 ELSE IsActive END AS IsActive,
  Step01, Step02, Step03, Step04, Step05, Step06, Step07, Step08, Step09, Step10
INTO #steps
FROM (SELECT *,
    RANK() OVER (PARTITION BY DeductionKey
      ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END, ABS(DATEDIFF(day, DateFrom, @date)), Origin DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_STEPS
  WHERE Origin <> 'GIVEN') V
WHERE Place = 1
DELETE N FROM #steps N JOIN dbo.PR_TAX_FIGURE_STEPS G ON G.Origin = 'GIVEN' AND G.DeductionKey = N.DeductionKey
WHERE EXISTS (SELECT N.IsActive, N.Step01, N.Step02, N.Step03, N.Step04, N.Step05, N.Step06, N.Step07, N.Step08,
  N.Step09, N.Step10 INTERSECT
  SELECT G.IsActive, G.Step01, G.Step02, G.Step03, G.Step04, G.Step05, G.Step06, G.Step07, G.Step08, G.Step09, G.Step10)
UPDATE D
SET IsActive = N.IsActive, Step01 = N.Step01, Step02 = N.Step02, Step03 = N.Step03, Step04 = N.Step04,
  Step05 = N.Step05, Step06 = N.Step06, Step07 = N.Step07, Step08 = N.Step08, Step09 = N.Step09, Step10 = N.Step10
FROM dbo.PR_DEDUCTION D
JOIN #steps N ON N.DeductionKey = D.DeductionKey
LEFT JOIN dbo.PR_TAX_FIGURE_STEPS G ON G.Origin = 'GIVEN' AND G.DeductionKey = N.DeductionKey
WHERE D.Step01 IS NULL
  OR EXISTS (SELECT D.IsActive, D.Step01, D.Step02, D.Step03, D.Step04, D.Step05, D.Step06, D.Step07, D.Step08,
    D.Step09, D.Step10 INTERSECT
    SELECT G.IsActive, G.Step01, G.Step02, G.Step03, G.Step04, G.Step05, G.Step06, G.Step07, G.Step08, G.Step09,
      G.Step10)
INSERT INTO dbo.PR_DEDUCTION (DeductionKey, Description50, Classification, Frequency, IsActive, Step01, Step02, Step03,
  Step04, Step05, Step06, Step07, Step08, Step09, Step10)
SELECT DeductionKey, Description50,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.CodePRState S WHERE S.Code = N.DeductionKey) THEN 'S'
    WHEN Description50 LIKE '%County%' THEN 'LN'
    ELSE 'LC'
  END,
  'A', IsActive, Step01, Step02, Step03, Step04, Step05, Step06, Step07, Step08, Step09, Step10
FROM #steps N
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION D WHERE D.DeductionKey = N.DeductionKey)
-- Whom a tax is reported to.
UPDATE D
SET MAGMEDIASTATE =
  CASE WHEN D.Classification = 'S' THEN D.DeductionKey ELSE ISNULL(V.State, LEFT(D.DeductionKey, 2)) END
FROM dbo.PR_DEDUCTION D
LEFT JOIN (VALUES ('AKRON', 'OH'), ('CINCINNATI', 'OH'), ('CLEVELAND', 'OH'), ('COLUMBUS', 'OH'), ('DAYTON', 'OH'),
    ('DETROIT', 'MI'), ('FLINT', 'MI'), ('GRANDRAPIDS', 'MI'), ('KANSASCITY', 'MO'), ('LEXINGTON', 'KY'),
    ('LOUISVILLE', 'KY'), ('NYC', 'NY'), ('PHILADELPHIA', 'PA'), ('PONTIAC', 'MI'), ('SAGINAW', 'MI'),
    ('STLOUIS', 'MO'), ('TOLEDO', 'OH'), ('WILMINGTON', 'DE'), ('YONKERS', 'NY'), ('YONKERSNR', 'NY'),
    ('YOUNGSTOWN', 'OH')) V (Local, State) ON V.Local = D.DeductionKey
WHERE D.MAGMEDIASTATE IS NULL
  AND (D.Classification = 'S' AND D.DeductionKey IN (SELECT Code FROM dbo.CodePRState)
    OR D.Classification IN ('LC', 'LN')
      AND (V.State IS NOT NULL
        OR D.DeductionKey LIKE 'PA[0-9]%'
        OR D.Classification = 'LN' AND D.DeductionKey LIKE 'IN%'))
DELETE dbo.PR_TAX_FIGURE_STEPS WHERE Origin = 'GIVEN' AND DeductionKey IN (SELECT DeductionKey FROM #steps)
INSERT INTO dbo.PR_TAX_FIGURE_STEPS (Origin, DeductionKey, IsActive, Step01, Step02, Step03, Step04, Step05, Step06,
  Step07, Step08, Step09, Step10)
SELECT 'GIVEN', DeductionKey, IsActive, Step01, Step02, Step03, Step04, Step05, Step06, Step07, Step08, Step09, Step10
FROM #steps

SELECT DeductionKey, Filing, Description50, PEAmount, DEAmount, LIAmount, EAAmount, FlagIsExemptSelf,
  FlagIsExemptOver65, FlagIsExemptBlind, FlagIsExemptSpouse, FlagIsExemptSpouse65, FlagIsExemptBlindSpouse,
  FlagIsExemptSpecial, FlagDependents, FlagAdditionalAllowance, FlagEstimatedAllowance, SDPercent, SDAmount, SDMaximum,
  FITPercent, FITMaximum, TAXPercent, MaximumYTD, WageLimitYTD, MagMedia01, FICAMaximum, SDMinimum, DEDPercent
INTO #filing
FROM (SELECT *,
    RANK() OVER (PARTITION BY DeductionKey, Filing
      ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END, ABS(DATEDIFF(day, DateFrom, @date)), Origin DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_FILING
  WHERE Origin <> 'GIVEN') V
WHERE Place = 1
DELETE N
FROM #filing N
JOIN dbo.PR_TAX_FIGURE_FILING G ON G.Origin = 'GIVEN' AND G.DeductionKey = N.DeductionKey AND G.Filing = N.Filing
WHERE EXISTS (SELECT N.Description50, N.PEAmount, N.DEAmount, N.LIAmount, N.EAAmount, N.FlagIsExemptSelf,
  N.FlagIsExemptOver65, N.FlagIsExemptBlind, N.FlagIsExemptSpouse, N.FlagIsExemptSpouse65, N.FlagIsExemptBlindSpouse,
  N.FlagIsExemptSpecial, N.FlagDependents, N.FlagAdditionalAllowance, N.FlagEstimatedAllowance, N.SDPercent, N.SDAmount,
  N.SDMaximum, N.FITPercent, N.FITMaximum, N.TAXPercent, N.MaximumYTD, N.WageLimitYTD, N.MagMedia01, N.FICAMaximum,
  N.SDMinimum, N.DEDPercent INTERSECT
  SELECT G.Description50, G.PEAmount, G.DEAmount, G.LIAmount, G.EAAmount, G.FlagIsExemptSelf, G.FlagIsExemptOver65,
    G.FlagIsExemptBlind, G.FlagIsExemptSpouse, G.FlagIsExemptSpouse65, G.FlagIsExemptBlindSpouse, G.FlagIsExemptSpecial,
    G.FlagDependents, G.FlagAdditionalAllowance, G.FlagEstimatedAllowance, G.SDPercent, G.SDAmount, G.SDMaximum,
    G.FITPercent, G.FITMaximum, G.TAXPercent, G.MaximumYTD, G.WageLimitYTD, G.MagMedia01, G.FICAMaximum, G.SDMinimum,
    G.DEDPercent)
UPDATE D
SET Description50 = N.Description50, PEAmount = N.PEAmount, DEAmount = N.DEAmount, LIAmount = N.LIAmount,
  EAAmount = N.EAAmount, FlagIsExemptSelf = N.FlagIsExemptSelf, FlagIsExemptOver65 = N.FlagIsExemptOver65,
  FlagIsExemptBlind = N.FlagIsExemptBlind, FlagIsExemptSpouse = N.FlagIsExemptSpouse,
  FlagIsExemptSpouse65 = N.FlagIsExemptSpouse65, FlagIsExemptBlindSpouse = N.FlagIsExemptBlindSpouse,
  FlagIsExemptSpecial = N.FlagIsExemptSpecial, FlagDependents = N.FlagDependents,
  FlagAdditionalAllowance = N.FlagAdditionalAllowance, FlagEstimatedAllowance = N.FlagEstimatedAllowance,
  SDPercent = N.SDPercent, SDAmount = N.SDAmount, SDMaximum = N.SDMaximum, FITPercent = N.FITPercent,
  FITMaximum = N.FITMaximum, TAXPercent = N.TAXPercent, MaximumYTD = N.MaximumYTD, WageLimitYTD = N.WageLimitYTD,
  MagMedia01 = N.MagMedia01, FICAMaximum = N.FICAMaximum, SDMinimum = N.SDMinimum, DEDPercent = N.DEDPercent
FROM dbo.PR_DEDUCTION_FILING D JOIN #filing N ON N.DeductionKey = D.DeductionKey AND N.Filing = D.FilingStatus
JOIN dbo.PR_TAX_FIGURE_FILING G ON G.Origin = 'GIVEN' AND G.DeductionKey = N.DeductionKey AND G.Filing = N.Filing
WHERE EXISTS (SELECT D.Description50, D.PEAmount, D.DEAmount, D.LIAmount, D.EAAmount, D.FlagIsExemptSelf,
  D.FlagIsExemptOver65, D.FlagIsExemptBlind, D.FlagIsExemptSpouse, D.FlagIsExemptSpouse65, D.FlagIsExemptBlindSpouse,
  D.FlagIsExemptSpecial, D.FlagDependents, D.FlagAdditionalAllowance, D.FlagEstimatedAllowance, D.SDPercent, D.SDAmount,
  D.SDMaximum, D.FITPercent, D.FITMaximum, D.TAXPercent, D.MaximumYTD, D.WageLimitYTD, D.MagMedia01, D.FICAMaximum,
  D.SDMinimum, D.DEDPercent INTERSECT
  SELECT G.Description50, G.PEAmount, G.DEAmount, G.LIAmount, G.EAAmount, G.FlagIsExemptSelf, G.FlagIsExemptOver65,
    G.FlagIsExemptBlind, G.FlagIsExemptSpouse, G.FlagIsExemptSpouse65, G.FlagIsExemptBlindSpouse, G.FlagIsExemptSpecial,
    G.FlagDependents, G.FlagAdditionalAllowance, G.FlagEstimatedAllowance, G.SDPercent, G.SDAmount, G.SDMaximum,
    G.FITPercent, G.FITMaximum, G.TAXPercent, G.MaximumYTD, G.WageLimitYTD, G.MagMedia01, G.FICAMaximum, G.SDMinimum,
    G.DEDPercent)
INSERT INTO dbo.PR_DEDUCTION_FILING (DeductionKey, FilingStatus, Description50, PEAmount, DEAmount, LIAmount, EAAmount,
  FlagIsExemptSelf, FlagIsExemptOver65, FlagIsExemptBlind, FlagIsExemptSpouse, FlagIsExemptSpouse65,
  FlagIsExemptBlindSpouse, FlagIsExemptSpecial, FlagDependents, FlagAdditionalAllowance, FlagEstimatedAllowance,
  SDPercent, SDAmount, SDMaximum, FITPercent, FITMaximum, TAXPercent, MaximumYTD, WageLimitYTD, MagMedia01, FICAMaximum,
  SDMinimum, DEDPercent)
SELECT DeductionKey, Filing, Description50, PEAmount, DEAmount, LIAmount, EAAmount, FlagIsExemptSelf,
  FlagIsExemptOver65, FlagIsExemptBlind, FlagIsExemptSpouse, FlagIsExemptSpouse65, FlagIsExemptBlindSpouse,
  FlagIsExemptSpecial, FlagDependents, FlagAdditionalAllowance, FlagEstimatedAllowance, SDPercent, SDAmount, SDMaximum,
  FITPercent, FITMaximum, TAXPercent, MaximumYTD, WageLimitYTD, MagMedia01, FICAMaximum, SDMinimum, DEDPercent
FROM #filing N
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_FILING D
  WHERE D.DeductionKey = N.DeductionKey AND D.FilingStatus = N.Filing)
DELETE G
FROM dbo.PR_TAX_FIGURE_FILING G
JOIN #filing N ON N.DeductionKey = G.DeductionKey AND N.Filing = G.Filing
WHERE G.Origin = 'GIVEN'
INSERT INTO dbo.PR_TAX_FIGURE_FILING (Origin, DeductionKey, Filing, Description50, PEAmount, DEAmount, LIAmount,
  EAAmount, FlagIsExemptSelf, FlagIsExemptOver65, FlagIsExemptBlind, FlagIsExemptSpouse, FlagIsExemptSpouse65,
  FlagIsExemptBlindSpouse, FlagIsExemptSpecial, FlagDependents, FlagAdditionalAllowance, FlagEstimatedAllowance,
  SDPercent, SDAmount, SDMaximum, FITPercent, FITMaximum, TAXPercent, MaximumYTD, WageLimitYTD, MagMedia01, FICAMaximum,
  SDMinimum, DEDPercent)
SELECT 'GIVEN', DeductionKey, Filing, Description50, PEAmount, DEAmount, LIAmount, EAAmount, FlagIsExemptSelf,
  FlagIsExemptOver65, FlagIsExemptBlind, FlagIsExemptSpouse, FlagIsExemptSpouse65, FlagIsExemptBlindSpouse,
  FlagIsExemptSpecial, FlagDependents, FlagAdditionalAllowance, FlagEstimatedAllowance, SDPercent, SDAmount, SDMaximum,
  FITPercent, FITMaximum, TAXPercent, MaximumYTD, WageLimitYTD, MagMedia01, FICAMaximum, SDMinimum, DEDPercent
FROM #filing

-- A table of brackets changes as a whole.
SELECT DeductionKey, TableType, Filing, BracketAmount, BaseAmount, ExcessPercent, ExcessAmount
INTO #bracket
FROM (SELECT *,
    RANK() OVER (PARTITION BY DeductionKey, TableType, Filing
      ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END, ABS(DATEDIFF(day, DateFrom, @date)), Origin DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_TABLE
  WHERE Origin <> 'GIVEN') V
WHERE Place = 1
SELECT DISTINCT DeductionKey, TableType, Filing
INTO #table
FROM ((SELECT DeductionKey, TableType, Filing, BracketAmount, BaseAmount, ExcessPercent, ExcessAmount
  FROM #bracket
  EXCEPT
  SELECT DeductionKey, TableType, Filing, BracketAmount, BaseAmount, ExcessPercent, ExcessAmount
  FROM dbo.PR_TAX_FIGURE_TABLE
  WHERE Origin = 'GIVEN') UNION ALL (SELECT DeductionKey, TableType, Filing, BracketAmount, BaseAmount, ExcessPercent,
    ExcessAmount
  FROM dbo.PR_TAX_FIGURE_TABLE
  WHERE Origin = 'GIVEN'
  EXCEPT
  SELECT DeductionKey, TableType, Filing, BracketAmount, BaseAmount, ExcessPercent, ExcessAmount
  FROM #bracket)) C
WHERE EXISTS (SELECT * FROM #bracket N
  WHERE N.DeductionKey = C.DeductionKey AND N.TableType = C.TableType AND N.Filing = C.Filing)
IF EXISTS (SELECT * FROM #table)
BEGIN
  SELECT D.DeductionKey, D.TableType, FilingStatus, BracketAmount, BaseAmount, ExcessPercent, ExcessAmount INTO #used
  FROM dbo.PR_DEDUCTION_TABLE D
  JOIN #table T ON T.DeductionKey = D.DeductionKey AND T.TableType = D.TableType AND T.Filing = D.FilingStatus
  SELECT G.DeductionKey, G.TableType, G.Filing, BracketAmount, BaseAmount, ExcessPercent, ExcessAmount INTO #given
  FROM dbo.PR_TAX_FIGURE_TABLE G
  JOIN #table T ON T.DeductionKey = G.DeductionKey AND T.TableType = G.TableType AND T.Filing = G.Filing
  WHERE G.Origin = 'GIVEN'
  SELECT DISTINCT DeductionKey, TableType, FilingStatus INTO #own
  FROM ((SELECT * FROM #used EXCEPT SELECT * FROM #given) UNION ALL (SELECT * FROM #given EXCEPT SELECT * FROM #used)) C
  WHERE EXISTS (SELECT * FROM #used U
    WHERE U.DeductionKey = C.DeductionKey AND U.TableType = C.TableType AND U.FilingStatus = C.FilingStatus)
  DELETE G
  FROM dbo.PR_TAX_FIGURE_TABLE G
  JOIN #table T ON T.DeductionKey = G.DeductionKey AND T.TableType = G.TableType AND T.Filing = G.Filing
  WHERE G.Origin = 'GIVEN'
  INSERT INTO dbo.PR_TAX_FIGURE_TABLE (Origin, DeductionKey, TableType, Filing, BracketAmount, BaseAmount,
    ExcessPercent, ExcessAmount)
  SELECT 'GIVEN', N.DeductionKey, N.TableType, N.Filing, N.BracketAmount, N.BaseAmount, N.ExcessPercent, N.ExcessAmount
  FROM #bracket N
  JOIN #table T ON T.DeductionKey = N.DeductionKey AND T.TableType = N.TableType AND T.Filing = N.Filing
  DELETE T
  FROM #table T
  JOIN #own O ON O.DeductionKey = T.DeductionKey AND O.TableType = T.TableType AND O.FilingStatus = T.Filing
  DELETE D
  FROM dbo.PR_DEDUCTION_TABLE D
  JOIN #table T ON T.DeductionKey = D.DeductionKey AND T.TableType = D.TableType AND T.Filing = D.FilingStatus
  INSERT INTO dbo.PR_DEDUCTION_TABLE (DeductionKey, TableType, FilingStatus, BracketAmount, BaseAmount, ExcessPercent,
    ExcessAmount)
  SELECT N.DeductionKey, N.TableType, N.Filing, N.BracketAmount, N.BaseAmount, N.ExcessPercent, N.ExcessAmount
  FROM #bracket N
  JOIN #table T ON T.DeductionKey = N.DeductionKey AND T.TableType = N.TableType AND T.Filing = N.Filing
END

-- Companies have rates of their own: each figure that nobody has changed follows by itself.
SELECT TOP 1 MOASDIRate, MOASDILimit, EOASDIRate, EOASDILimit, MEDICAREMRate, MEDICAREMLimit, MEDICAREERate,
  MEDICAREELimit INTO #federal
FROM dbo.PR_TAX_FIGURE_USFEDERAL
WHERE Origin <> 'GIVEN'
ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END, ABS(DATEDIFF(day, DateFrom, @date)), Origin DESC
UPDATE C
SET EmployerOASDIRate = CASE WHEN C.EmployerOASDIRate = G.MOASDIRate OR C.EmployerOASDIRate = 0 THEN N.MOASDIRate
  ELSE C.EmployerOASDIRate END,
  EmployerOASDILimit = CASE WHEN C.EmployerOASDILimit = G.MOASDILimit OR C.EmployerOASDILimit = 0 THEN N.MOASDILimit
    ELSE C.EmployerOASDILimit END,
  EmployeeOASDIRate = CASE WHEN C.EmployeeOASDIRate = G.EOASDIRate OR C.EmployeeOASDIRate = 0 THEN N.EOASDIRate
    ELSE C.EmployeeOASDIRate END,
  EmployeeOASDILimit = CASE WHEN C.EmployeeOASDILimit = G.EOASDILimit OR C.EmployeeOASDILimit = 0 THEN N.EOASDILimit
    ELSE C.EmployeeOASDILimit END,
  EmployerMEDRate = CASE WHEN C.EmployerMEDRate = G.MEDICAREMRate OR C.EmployerMEDRate = 0 THEN N.MEDICAREMRate
    ELSE C.EmployerMEDRate END,
  EmployerMEDLimit = CASE WHEN C.EmployerMEDLimit = G.MEDICAREMLimit OR C.EmployerMEDLimit = 0 THEN N.MEDICAREMLimit
    ELSE C.EmployerMEDLimit END,
  EmployeeMEDRate = CASE WHEN C.EmployeeMEDRate = G.MEDICAREERate OR C.EmployeeMEDRate = 0 THEN N.MEDICAREERate
    ELSE C.EmployeeMEDRate END,
  EmployeeMEDLimit = CASE WHEN C.EmployeeMEDLimit = G.MEDICAREELimit OR C.EmployeeMEDLimit = 0 THEN N.MEDICAREELimit
    ELSE C.EmployeeMEDLimit END
FROM dbo.PR_TAX_GROUP C CROSS JOIN #federal N LEFT JOIN dbo.PR_TAX_FIGURE_USFEDERAL G ON G.Origin = 'GIVEN'
DELETE dbo.PR_TAX_FIGURE_USFEDERAL WHERE Origin = 'GIVEN'
INSERT INTO dbo.PR_TAX_FIGURE_USFEDERAL (Origin, MOASDIRate, MOASDILimit, EOASDIRate, EOASDILimit, MEDICAREMRate,
  MEDICAREMLimit, MEDICAREERate, MEDICAREELimit)
SELECT 'GIVEN', MOASDIRate, MOASDILimit, EOASDIRate, EOASDILimit, MEDICAREMRate, MEDICAREMLimit, MEDICAREERate,
  MEDICAREELimit
FROM #federal

SELECT State, MFUTARate, MFUTALimit, EFUTARate, EFUTALimit, MSUIRate, MSUILimit, ESUIRate, ESUILimit, MSDIRate,
  MSDILimit, ESDIRate, ESDILimit, MSOP1Rate, MSOP1Limit, ESOP1Rate, ESOP1Limit, MSOP2Rate, MSOP2Limit, ESOP2Rate,
  ESOP2Limit, MSOP3Rate, MSOP3Limit, ESOP3Rate, ESOP3Limit, SOP1Code, SOP2Code, SOP3Code
INTO #state
FROM (SELECT *,
    RANK() OVER (PARTITION BY State
      ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END, ABS(DATEDIFF(day, DateFrom, @date)), Origin DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_USSTATE
  WHERE Origin <> 'GIVEN') V
WHERE Place = 1
UPDATE S
SET MFUTARate = CASE WHEN E.IsEmpty = 1 OR S.MFUTARate = G.MFUTARate THEN N.MFUTARate ELSE S.MFUTARate END,
  MFUTALimit = CASE WHEN E.IsEmpty = 1 OR S.MFUTALimit = G.MFUTALimit THEN N.MFUTALimit ELSE S.MFUTALimit END,
  EFUTARate = CASE WHEN E.IsEmpty = 1 OR S.EFUTARate = G.EFUTARate THEN N.EFUTARate ELSE S.EFUTARate END,
  EFUTALimit = CASE WHEN E.IsEmpty = 1 OR S.EFUTALimit = G.EFUTALimit THEN N.EFUTALimit ELSE S.EFUTALimit END,
  MSUIRate = CASE WHEN E.IsEmpty = 1 OR S.MSUIRate = G.MSUIRate THEN N.MSUIRate ELSE S.MSUIRate END,
  MSUILimit = CASE WHEN E.IsEmpty = 1 OR S.MSUILimit = G.MSUILimit THEN N.MSUILimit ELSE S.MSUILimit END,
  ESUIRate = CASE WHEN E.IsEmpty = 1 OR S.ESUIRate = G.ESUIRate THEN N.ESUIRate ELSE S.ESUIRate END,
  ESUILimit = CASE WHEN E.IsEmpty = 1 OR S.ESUILimit = G.ESUILimit THEN N.ESUILimit ELSE S.ESUILimit END,
  MSDIRate = CASE WHEN E.IsEmpty = 1 OR S.MSDIRate = G.MSDIRate THEN N.MSDIRate ELSE S.MSDIRate END,
  MSDILimit = CASE WHEN E.IsEmpty = 1 OR S.MSDILimit = G.MSDILimit THEN N.MSDILimit ELSE S.MSDILimit END,
  ESDIRate = CASE WHEN E.IsEmpty = 1 OR S.ESDIRate = G.ESDIRate THEN N.ESDIRate ELSE S.ESDIRate END,
  ESDILimit = CASE WHEN E.IsEmpty = 1 OR S.ESDILimit = G.ESDILimit THEN N.ESDILimit ELSE S.ESDILimit END,
  MSOP1Rate = CASE WHEN E.IsEmpty = 1 OR S.MSOP1Rate = G.MSOP1Rate THEN N.MSOP1Rate ELSE S.MSOP1Rate END,
  MSOP1Limit = CASE WHEN E.IsEmpty = 1 OR S.MSOP1Limit = G.MSOP1Limit THEN N.MSOP1Limit ELSE S.MSOP1Limit END,
  ESOP1Rate = CASE WHEN E.IsEmpty = 1 OR S.ESOP1Rate = G.ESOP1Rate THEN N.ESOP1Rate ELSE S.ESOP1Rate END,
  ESOP1Limit = CASE WHEN E.IsEmpty = 1 OR S.ESOP1Limit = G.ESOP1Limit THEN N.ESOP1Limit ELSE S.ESOP1Limit END,
  MSOP2Rate = CASE WHEN E.IsEmpty = 1 OR S.MSOP2Rate = G.MSOP2Rate THEN N.MSOP2Rate ELSE S.MSOP2Rate END,
  MSOP2Limit = CASE WHEN E.IsEmpty = 1 OR S.MSOP2Limit = G.MSOP2Limit THEN N.MSOP2Limit ELSE S.MSOP2Limit END,
  ESOP2Rate = CASE WHEN E.IsEmpty = 1 OR S.ESOP2Rate = G.ESOP2Rate THEN N.ESOP2Rate ELSE S.ESOP2Rate END,
  ESOP2Limit = CASE WHEN E.IsEmpty = 1 OR S.ESOP2Limit = G.ESOP2Limit THEN N.ESOP2Limit ELSE S.ESOP2Limit END,
  MSOP3Rate = CASE WHEN E.IsEmpty = 1 OR S.MSOP3Rate = G.MSOP3Rate THEN N.MSOP3Rate ELSE S.MSOP3Rate END,
  MSOP3Limit = CASE WHEN E.IsEmpty = 1 OR S.MSOP3Limit = G.MSOP3Limit THEN N.MSOP3Limit ELSE S.MSOP3Limit END,
  ESOP3Rate = CASE WHEN E.IsEmpty = 1 OR S.ESOP3Rate = G.ESOP3Rate THEN N.ESOP3Rate ELSE S.ESOP3Rate END,
  ESOP3Limit = CASE WHEN E.IsEmpty = 1 OR S.ESOP3Limit = G.ESOP3Limit THEN N.ESOP3Limit ELSE S.ESOP3Limit END
FROM dbo.PR_TAX_STATE S
JOIN #state N ON N.State = S.StateCode
LEFT JOIN dbo.PR_TAX_FIGURE_USSTATE G ON G.Origin = 'GIVEN' AND G.State = N.State
CROSS APPLY (SELECT CASE WHEN S.MSUIRate + S.MSUILimit + S.MFUTARate + S.MFUTALimit = 0 THEN 1 ELSE 0 END AS IsEmpty) E
INSERT INTO dbo.PR_STATE_US (state_us)
SELECT State
FROM #state N
WHERE NOT EXISTS (SELECT * FROM dbo.PR_STATE_US U WHERE U.state_us = N.State)
UPDATE U
SET sop1_prettycodename = ISNULL(sop1_prettycodename, N.SOP1Code),
  sop2_prettycodename = ISNULL(sop2_prettycodename, N.SOP2Code),
  sop3_prettycodename = ISNULL(sop3_prettycodename, N.SOP3Code)
FROM dbo.PR_STATE_US U JOIN #state N ON N.State = U.state_us
DELETE dbo.PR_TAX_FIGURE_USSTATE WHERE Origin = 'GIVEN'
INSERT INTO dbo.PR_TAX_FIGURE_USSTATE (Origin, State, MFUTARate, MFUTALimit, EFUTARate, EFUTALimit, MSUIRate, MSUILimit,
  ESUIRate, ESUILimit, MSDIRate, MSDILimit, ESDIRate, ESDILimit, MSOP1Rate, MSOP1Limit, ESOP1Rate, ESOP1Limit,
  MSOP2Rate, MSOP2Limit, ESOP2Rate, ESOP2Limit, MSOP3Rate, MSOP3Limit, ESOP3Rate, ESOP3Limit)
SELECT 'GIVEN', State, MFUTARate, MFUTALimit, EFUTARate, EFUTALimit, MSUIRate, MSUILimit, ESUIRate, ESUILimit, MSDIRate,
  MSDILimit, ESDIRate, ESDILimit, MSOP1Rate, MSOP1Limit, ESOP1Rate, ESOP1Limit, MSOP2Rate, MSOP2Limit, ESOP2Rate,
  ESOP2Limit, MSOP3Rate, MSOP3Limit, ESOP3Rate, ESOP3Limit
FROM #state

SELECT Worksite, Residence, Effective
INTO #reciprocity
FROM (SELECT *,
    RANK() OVER (PARTITION BY Worksite, Residence
      ORDER BY CASE WHEN DateFrom > @date THEN 1 ELSE 0 END, ABS(DATEDIFF(day, DateFrom, @date)), Origin DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_RECIPROCITY
  WHERE Origin <> 'GIVEN') V
WHERE Place = 1
UPDATE R SET EFFECTIVE = N.Effective
FROM dbo.PR_RECIPROCITY_STATE R JOIN #reciprocity N ON N.Worksite = R.WORKSITE AND N.Residence = R.RESIDENCE
JOIN dbo.PR_TAX_FIGURE_RECIPROCITY G ON G.Origin = 'GIVEN' AND G.Worksite = N.Worksite AND G.Residence = N.Residence
  AND G.Effective = R.EFFECTIVE
INSERT INTO dbo.PR_RECIPROCITY_STATE (WORKSITE, RESIDENCE, EFFECTIVE) SELECT Worksite, Residence, Effective
FROM #reciprocity N
WHERE NOT EXISTS (SELECT * FROM dbo.PR_RECIPROCITY_STATE R WHERE R.WORKSITE = N.Worksite AND R.RESIDENCE = N.Residence)
DELETE dbo.PR_TAX_FIGURE_RECIPROCITY WHERE Origin = 'GIVEN'
INSERT INTO dbo.PR_TAX_FIGURE_RECIPROCITY (Origin, Worksite, Residence, Effective)
SELECT 'GIVEN', Worksite, Residence, Effective
FROM #reciprocity

-- What employees can choose.
INSERT INTO dbo.CodePRLocal (Code, Description) SELECT DeductionKey, Description50 FROM dbo.PR_DEDUCTION D
WHERE Classification LIKE 'L%' AND NOT EXISTS (SELECT * FROM dbo.CodePRLocal L WHERE L.Code = D.DeductionKey)
EXEC dbo.PR_FILING_OFFER
COMMIT TRANSACTION
GO
