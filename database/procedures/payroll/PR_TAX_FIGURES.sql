IF OBJECT_ID('dbo.PR_TAX_FIGURES', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_TAX_FIGURES
GO
-- Brings the tax figures of a day into the tables that payroll and its screens use. What the agency has corrected there
-- stays until the law changes; the rates that states have set for the agency stay for good.
CREATE PROCEDURE dbo.PR_TAX_FIGURES @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION
EXEC dbo.PR_TAX_FIGURES_TAKE @date
-- Taxes that are new, and whom they are reported to.
UPDATE D
SET Description50 = ISNULL(D.Description50, F.Description50), Frequency = 'A',
  Classification =
    CASE
      WHEN EXISTS (SELECT * FROM dbo.CodePRState S WHERE S.Code = D.DeductionKey) THEN 'S'
      WHEN F.Description50 LIKE '%County%' THEN 'LN'
      ELSE 'LC'
    END
FROM dbo.PR_DEDUCTION D
JOIN dbo.PR_TAX_FIGURE_STEPS F ON F.DeductionKey = D.DeductionKey AND F.Origin NOT IN ('GIVEN', 'OWN')
WHERE D.Classification IS NULL
UPDATE D
SET MAGMEDIASTATE =
  CASE WHEN D.Classification = 'S' THEN D.DeductionKey ELSE ISNULL(V.State, LEFT(D.DeductionKey, 2)) END
FROM dbo.PR_DEDUCTION D
LEFT JOIN (SELECT DISTINCT DeductionKey, State FROM dbo.PR_TAX_FIGURE_STEPS WHERE State > '') V
  ON V.DeductionKey = D.DeductionKey
WHERE D.MAGMEDIASTATE IS NULL
  AND (D.Classification = 'S' AND D.DeductionKey IN (SELECT Code FROM dbo.CodePRState)
    OR D.Classification IN ('LC', 'LN')
      AND (V.State IS NOT NULL
        OR D.DeductionKey LIKE 'PA[0-9]%'
        OR D.Classification = 'LN' AND D.DeductionKey LIKE 'IN%'))

-- What states call their further taxes.
INSERT INTO dbo.PR_STATE_US (state_us)
SELECT State
FROM dbo.PR_TAX_FIGURE_USSTATE N
WHERE N.Origin = 'GIVEN' AND NOT EXISTS (SELECT * FROM dbo.PR_STATE_US U WHERE U.state_us = N.State)
UPDATE U
SET sop1_prettycodename = ISNULL(sop1_prettycodename, N.SOP1Code),
  sop2_prettycodename = ISNULL(sop2_prettycodename, N.SOP2Code),
  sop3_prettycodename = ISNULL(sop3_prettycodename, N.SOP3Code)
FROM dbo.PR_STATE_US U
JOIN dbo.PR_TAX_FIGURE_USSTATE G ON G.State = U.state_us AND G.Origin = 'GIVEN'
JOIN dbo.PR_TAX_FIGURE_USSTATE N ON N.State = U.state_us AND N.DateFrom = G.DateFrom AND N.Origin <> 'GIVEN'

-- What employees can choose.
UPDATE S SET Description50 = F.Description50
FROM dbo.PR_DEDUCTION_FILING S
JOIN dbo.PR_TAX_FIGURE_FILING F
  ON F.DeductionKey = S.DeductionKey AND F.Filing = S.FilingStatus AND F.Origin NOT IN ('GIVEN', 'OWN')
WHERE S.Description50 IS NULL
INSERT INTO dbo.CodePRLocal (Code, Description) SELECT DeductionKey, Description50 FROM dbo.PR_DEDUCTION D
WHERE Classification LIKE 'L%' AND NOT EXISTS (SELECT * FROM dbo.CodePRLocal L WHERE L.Code = D.DeductionKey)
EXEC dbo.PR_FILING_OFFER
COMMIT TRANSACTION
GO
