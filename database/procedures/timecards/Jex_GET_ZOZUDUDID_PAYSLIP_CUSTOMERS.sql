IF OBJECT_ID('dbo.Jex_GET_ZOZUDUDID_PAYSLIP_CUSTOMERS', 'P') IS NOT NULL
  DROP PROCEDURE dbo.Jex_GET_ZOZUDUDID_PAYSLIP_CUSTOMERS
GO
-- Customers with payslips that wait for import.
CREATE PROCEDURE dbo.Jex_GET_ZOZUDUDID_PAYSLIP_CUSTOMERS AS
SET NOCOUNT ON
SELECT Customer_ID, Customer_Name
FROM dbo.CustomerMaster
WHERE Customer_ID IN (SELECT A.Customer_ID
  FROM dbo.ZozuDudidPayslip P
  JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.AssignmentKey
  WHERE P.IsImported = 0 AND P.Status = 'A')
ORDER BY Customer_Name
GO
