IF OBJECT_ID('dbo.MissingRequirements') IS NOT NULL DROP FUNCTION dbo.MissingRequirements
GO
-- What an order requires and an employee hasn't met, nor will have when it begins.
CREATE FUNCTION dbo.MissingRequirements (@order char(8), @employee char(8)) RETURNS TABLE AS
RETURN
SELECT R.Assignment_Requirement
FROM dbo.OrderRequirements(@order) R
JOIN dbo.OrderMaster O ON O.Order_ID = @order
WHERE NOT EXISTS (SELECT * FROM dbo.EmployeeAssignmentRequirements E
  WHERE E.employee_id = @employee AND E.Assignment_Requirement = R.Assignment_Requirement
    AND (E.Date_Met IS NULL OR E.Date_Met <= GETDATE() OR E.Date_Met <= O.Start_DateTime))
GO
