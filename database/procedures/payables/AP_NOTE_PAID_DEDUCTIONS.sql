IF OBJECT_ID('dbo.AP_NOTE_PAID_DEDUCTIONS', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_NOTE_PAID_DEDUCTIONS
GO
-- What payroll has withheld in some days, and no payable has, was paid otherwise (1) and isn't imported any more; or that
-- was an error (0).
CREATE PROCEDURE dbo.AP_NOTE_PAID_DEDUCTIONS @group nvarchar(15), @start datetime, @end datetime, @paid bit AS
SET NOCOUNT ON
UPDATE D
SET IsPaidOtherwise = @paid
FROM dbo.PRHistDed D
JOIN dbo.AP_OWED_DEDUCTION O ON O.DeductionItemKey = D.DeductionItemKey
WHERE O.Amount <> 0
  AND (@group = '(ALL)' OR O.PRTaxGroupKey = @group)
  AND O.EventDate >= @start
  AND O.EventDate < DATEADD(day, 1, @end)
GO
