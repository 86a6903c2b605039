IF OBJECT_ID('dbo.TAX_STATES_FOLLOW', 'P') IS NOT NULL DROP PROCEDURE dbo.TAX_STATES_FOLLOW
GO
-- Where the agency applies the agreements between states, nobody chooses an assignment's state tax: it follows when the
-- work or the employee moves. For the caller's #moved (Assignment_ID); what has ended stays as it was.
CREATE PROCEDURE dbo.TAX_STATES_FOLLOW AS
SET NOCOUNT ON
IF dbo.ConfigYes('Workflow\Automated Updates\ReciprocityState') = 0 RETURN
UPDATE A SET EmployeeTaxState = S.State
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
CROSS APPLY (SELECT dbo.TaxStateOf(O.UCState, E.ResidenceStateCode, E.StateCode) AS State) S
WHERE A.Assignment_ID IN (SELECT Assignment_ID FROM #moved) AND A.End_Actual_Date IS NULL
  AND ISNULL(A.EmployeeTaxState, '') <> S.State
GO
