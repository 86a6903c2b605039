IF OBJECT_ID('dbo.CHECKBOOK_USED', 'P') IS NOT NULL DROP PROCEDURE dbo.CHECKBOOK_USED
GO
-- A checkbook goes on behind a number that is on paper now. It never goes back.
CREATE PROCEDURE dbo.CHECKBOOK_USED @checkbook nvarchar(20), @kind nvarchar(10), @last int AS
SET NOCOUNT, ARITHABORT ON
UPDATE dbo.GL_CHECKBOOK
SET NextCheck = CASE WHEN @kind = 'CHECKS' AND @last >= ISNULL(NextCheck, 0) THEN @last + 1 ELSE NextCheck END,
  NextDirectDeposit = CASE WHEN @kind = 'DIRECT' AND @last >= ISNULL(NextDirectDeposit, 0) THEN @last + 1
    ELSE NextDirectDeposit END,
  NextPaycard = CASE WHEN @kind = 'PAYCARD' AND @last >= ISNULL(NextPaycard, 0) THEN @last + 1 ELSE NextPaycard END
WHERE CheckbookKey = @checkbook
GO
