IF OBJECT_ID('dbo.IsPeriodClosed') IS NOT NULL DROP FUNCTION dbo.IsPeriodClosed
GO
-- Whether a company's books are closed on a day: 'PR' payroll, 'AR' receivables, 'AP' payables, 'GL' the ledger. A
-- closed ledger closes the others, which end in it. A period that nobody has entered is open.
CREATE FUNCTION dbo.IsPeriodClosed (@taxGroup nvarchar(15), @date datetime, @book char(2)) RETURNS bit AS
BEGIN
  IF EXISTS (SELECT * FROM dbo.GL_PERIOD P
    JOIN dbo.PR_TAX_GROUP G ON G.corporation = P.Corporation
    WHERE G.PRTaxGroupKey = @taxGroup
      AND @date >= P.Start_Date
      AND @date < DATEADD(day, 1, P.End_Date)
      AND (P.gl_closed = 1
        OR CASE @book WHEN 'PR' THEN P.pr_closed WHEN 'AR' THEN P.ar_closed WHEN 'AP' THEN P.ap_closed END = 1))
    RETURN 1
  RETURN 0
END
GO
