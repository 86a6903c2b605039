IF OBJECT_ID('dbo.EM_ASSIGN_TO_OM_INFO', 'P') IS NOT NULL DROP PROCEDURE dbo.EM_ASSIGN_TO_OM_INFO
GO
-- Whether an employee may be assigned to an order: expired credentials, missing requirements, payroll on file, state
-- taxes on file, approved, not wanted back by the customer, refuse those, customer not served, inactive people allowed,
-- employee inactive, and the employee's alert.
CREATE PROCEDURE dbo.EM_ASSIGN_TO_OM_INFO @order char(8), @employee char(8) AS
SET NOCOUNT ON
DECLARE @customer char(8), @division char(8)
SELECT @customer = Customer_ID, @division = Division_ID FROM dbo.OrderMaster WHERE Order_ID = @order
SELECT
  CASE F.Expired WHEN '' THEN '0' ELSE '1' END AS ExpiredCredentials,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.MissingRequirements(@order, @employee)) THEN '1'
    ELSE '0'
  END AS MissingRequirements,
  CONVERT(char(1), F.HasPayroll) AS HasPayroll, CONVERT(char(1), F.HasStateTax) AS HasStateTax,
  CONVERT(char(1), F.IsApproved) AS IsApproved, CONVERT(char(1), F.IsNotWanted) AS IsNotWantedBack,
  CONVERT(char(1), dbo.ConfigYes('Korvel\Quillon\StopDNSBToCustomer')) AS StopsNotWantedBack,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.CustomerMaster WHERE Customer_ID = @customer AND DoNotService = 1) THEN '1'
    ELSE '0'
  END AS IsCustomerNotServed,
  CONVERT(char(1), dbo.ConfigYes('Korvel\Quillon\AllowHistoryInactiveEmployee')) AS AllowsInactive,
  CASE WHEN E.Status = '1' THEN '0' ELSE '1' END AS IsInactive,
  REPLACE(ISNULL(E.alert_message, ''), CHAR(9), ' ') AS Alert
FROM dbo.EmployeeMaster E
CROSS APPLY dbo.CandidateFacts(E.Employee_ID, @customer, @division) F
WHERE E.Employee_ID = @employee
GO
