IF OBJECT_ID('dbo.OrderRequirements') IS NOT NULL DROP FUNCTION dbo.OrderRequirements
GO
-- What an order requires of everybody who works there: its own requirements, its division's and its customer's.
CREATE FUNCTION dbo.OrderRequirements (@order char(8)) RETURNS TABLE AS
RETURN
SELECT Assignment_Requirement
FROM dbo.OrderMasterAssignmentRequirements
WHERE ORDER_ID = @order
UNION
SELECT R.Assignment_Requirement
FROM dbo.OrderMaster O
JOIN dbo.DivisionAssignmentRequirements R ON R.Division_ID = O.Division_ID
WHERE O.Order_ID = @order
UNION
SELECT R.Assignment_Requirement
FROM dbo.OrderMaster O
JOIN dbo.CustomerAssignmentRequirements R ON R.Customer_ID = O.Customer_ID
WHERE O.Order_ID = @order
GO
