IF OBJECT_ID('dbo.IsInBooksOf') IS NOT NULL DROP FUNCTION dbo.IsInBooksOf
GO
-- Whether an entry of a checkbook concerns a company: it pays its bills or wages, or stands in its ledger, though it is
-- another's with a ledger of its own. Each company's import takes such an entry as a whole, with what the two owe each
-- other.
CREATE FUNCTION dbo.IsInBooksOf (@register int, @group nvarchar(15)) RETURNS bit AS
BEGIN
  DECLARE @own nvarchar(15) = (SELECT TAX_GROUP FROM dbo.GL_CHECKBOOK_REGISTER WHERE RegisterKey = @register)
  IF @group IS NULL OR @group = '(ALL)' OR @own = @group RETURN 1
  IF EXISTS (SELECT *
    FROM dbo.REGISTER_CORPORATION C
    JOIN dbo.PR_TAX_GROUP G ON G.corporation = C.Corporation
    WHERE C.RegisterKey = @register
      AND G.PRTaxGroupKey = @group
      AND NOT EXISTS (SELECT * FROM dbo.PR_TAX_GROUP WHERE PRTaxGroupKey = @own AND corporation = C.Corporation))
    RETURN 1
  RETURN 0
END
GO
