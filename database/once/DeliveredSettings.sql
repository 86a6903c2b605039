-- What was delivered wrong once, and nobody has changed since. Bills of a month's first days were due in the same month.
UPDATE dbo.AP_DISCOUNT_TERMS
SET net_dom_grace = 9
WHERE Code = 'EOM10' AND Description = 'Due on the 10th of next month' AND Calculation = 2 AND net_dom = 10
  AND net_dom_grace = 5
GO
-- The wizard of new employees ended with payroll data, which can't be left empty as a last step may be.
SELECT * INTO #step FROM (VALUES
  ('EM09', 8, 6),
  ('EM10', 9, 7),
  ('EM03', 10, 8),
  ('EM08', 7, 9),
  ('EM05', 6, 10)) V (ScreenID, Earlier, Position)
UPDATE S
SET Position = N.Position
FROM dbo.CFG_ScreenSequence S
JOIN #step N ON N.ScreenID = S.ScreenID
WHERE 5 = (SELECT COUNT(*) FROM dbo.CFG_ScreenSequence T
  JOIN #step O ON O.ScreenID = T.ScreenID AND O.Earlier = T.Position AND T.Required = 1)
DROP TABLE #step
GO
