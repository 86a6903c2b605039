IF OBJECT_ID('dbo.CheckbookCompany') IS NOT NULL DROP FUNCTION dbo.CheckbookCompany
GO
-- The company whose money a checkbook has: that of its branch. Its ledger takes all payments, also those for others.
CREATE FUNCTION dbo.CheckbookCompany (@checkbook nvarchar(20)) RETURNS nvarchar(15) AS
BEGIN
  RETURN (SELECT B.PRTaxGroupKey FROM dbo.GL_CHECKBOOK K
    JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = K.BranchKey
    WHERE K.CheckbookKey = @checkbook)
END
GO
