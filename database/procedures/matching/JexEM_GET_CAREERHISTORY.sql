IF OBJECT_ID('dbo.JexEM_GET_CAREERHISTORY', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_GET_CAREERHISTORY
GO
-- The career history of a candidate, for one order or all, as lines of text.
CREATE PROCEDURE dbo.JexEM_GET_CAREERHISTORY @order char(8) = NULL, @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Heading, Comment, '' AS Space_
FROM dbo.CareerHistoryRows
WHERE Employee_ID = @record AND (@order IS NULL OR Order_ID = @order)
ORDER BY Actual_DateTime DESC
GO
