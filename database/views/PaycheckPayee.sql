IF OBJECT_ID('dbo.PaycheckPayee') IS NOT NULL DROP FUNCTION dbo.PaycheckPayee
GO
-- Whose paycheck it is, in the books: no name for who may not see pay, nor for whom the check's branch is closed.
CREATE FUNCTION dbo.PaycheckPayee (@branch nvarchar(8), @name nvarchar(200)) RETURNS TABLE AS RETURN (
SELECT CASE
    WHEN IS_MEMBER('KORVEL_NOPAY') = 1 OR @branch NOT IN (SELECT BranchKey FROM dbo.RPT_BRANCH) THEN N'Paycheck'
    ELSE @name
  END AS Payee
)
GO
