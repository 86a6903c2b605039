IF OBJECT_ID('dbo.JexCT_GET_CAREERHISTORY', 'P') IS NOT NULL DROP PROCEDURE dbo.JexCT_GET_CAREERHISTORY
GO
-- The career history of a contact, for one order or all, as lines of text.
CREATE PROCEDURE dbo.JexCT_GET_CAREERHISTORY @order char(8) = NULL, @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Heading, Comment, '' AS Space_
FROM dbo.CareerHistoryRows
WHERE Contact_ID = @record AND (@order IS NULL OR Order_ID = @order)
ORDER BY Actual_DateTime DESC
GO
