IF OBJECT_ID('dbo.PayeeSeen') IS NOT NULL DROP FUNCTION dbo.PayeeSeen
GO
-- Whom an entry of the books names. A paycheck (@check) has no name for who may not see pay, nor for whom its branch is
-- closed.
CREATE FUNCTION dbo.PayeeSeen (@check int, @branch nvarchar(8), @name nvarchar(200)) RETURNS TABLE AS RETURN (
SELECT CASE
    WHEN @check > 0 AND (IS_MEMBER('KORVEL_NOPAY') = 1 OR @branch NOT IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
      THEN N'Paycheck'
    ELSE @name
  END AS Payee
)
GO
