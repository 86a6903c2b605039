-- Evaluations once stayed behind when their assignment went to another division.
UPDATE E
SET Division_ID = A.Division_ID, Customer_ID = A.Customer_ID
FROM dbo.Tamsin_AssignmentMerit E
JOIN dbo.OrderAssignment A ON A.Assignment_ID = E.Assignment_ID
UPDATE E
SET Division_ID = A.Division_ID, Customer_ID = A.Customer_ID
FROM dbo.Tamsin_EmployeeSatisfaction E
JOIN dbo.OrderAssignment A ON A.Assignment_ID = E.Assignment_ID
GO
