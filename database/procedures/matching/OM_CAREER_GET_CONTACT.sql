IF OBJECT_ID('dbo.OM_CAREER_GET_CONTACT', 'P') IS NOT NULL DROP PROCEDURE dbo.OM_CAREER_GET_CONTACT
GO
-- The contact who took part in a career order. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.OM_CAREER_GET_CONTACT @OrderID char(8), @ContactID char(8) = NULL OUTPUT AS
SET NOCOUNT ON
SELECT @ContactID = ISNULL(NULLIF(StartContactKey, ''), TakenContactKey) FROM dbo.OrderMaster WHERE Order_ID = @OrderID
SELECT @OrderID AS OrderID, @ContactID AS ContactID
GO
