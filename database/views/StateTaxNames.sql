IF OBJECT_ID('dbo.StateTaxNames', 'V') IS NOT NULL DROP VIEW dbo.StateTaxNames
GO
-- What people know a state's further taxes by: "Family and medical leave, WA". The agency may have a code of its own.
CREATE VIEW dbo.StateTaxNames AS
SELECT U.state_us AS State, N.DeductionKey, ISNULL(F.Name, N.Code) + ', ' + RTRIM(U.state_us) AS Name
FROM dbo.PR_STATE_US U
CROSS APPLY (SELECT 'SOP1' AS DeductionKey, U.sop1_prettycodename AS Code
  UNION ALL SELECT 'SOP2', U.sop2_prettycodename
  UNION ALL SELECT 'SOP3', U.sop3_prettycodename) N
LEFT JOIN (SELECT State, 'SOP1' AS DeductionKey, SOP1Code AS Code, MAX(SOP1Is) AS Name
  FROM dbo.PR_TAX_FIGURE_USSTATE GROUP BY State, SOP1Code
  UNION ALL SELECT State, 'SOP2', SOP2Code, MAX(SOP2Is) FROM dbo.PR_TAX_FIGURE_USSTATE GROUP BY State, SOP2Code
  UNION ALL SELECT State, 'SOP3', SOP3Code, MAX(SOP3Is) FROM dbo.PR_TAX_FIGURE_USSTATE GROUP BY State, SOP3Code) F
  ON F.State = U.state_us AND F.DeductionKey = N.DeductionKey AND F.Code = N.Code
WHERE N.Code > ''
GO
