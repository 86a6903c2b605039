IF OBJECT_ID('dbo.GL_PERIOD_Closed', 'TR') IS NOT NULL DROP TRIGGER dbo.GL_PERIOD_Closed
GO
-- The audit trail of a company tells who has closed its books for a period, or opened them again.
CREATE TRIGGER dbo.GL_PERIOD_Closed ON dbo.GL_PERIOD FOR UPDATE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, ChangeUser)
SELECT 'PR', G.PRTaxGroupKey,
  ISNULL(RTRIM(I.period_name), 'Period ' + RTRIM(I.Period) + ' of ' + RTRIM(I.fiscal_year)) + ': ' + B.Book,
  CASE B.Was WHEN 1 THEN 'Closed' ELSE 'Open' END, CASE B.Closed WHEN 1 THEN 'Closed' ELSE 'Open' END,
  dbo.CurrentUserKey()
FROM inserted I
JOIN deleted D ON D.Corporation = I.Corporation AND D.fiscal_year = I.fiscal_year AND D.Period = I.Period
JOIN dbo.PR_TAX_GROUP G ON G.corporation = I.Corporation
CROSS APPLY (VALUES ('Payroll', D.pr_closed, I.pr_closed), ('Receivables', D.ar_closed, I.ar_closed),
  ('Payables', D.ap_closed, I.ap_closed), ('General Ledger', D.gl_closed, I.gl_closed)) B (Book, Was, Closed)
WHERE B.Was <> B.Closed
GO
