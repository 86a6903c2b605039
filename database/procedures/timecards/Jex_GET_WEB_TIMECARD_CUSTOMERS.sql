IF OBJECT_ID('dbo.Jex_GET_WEB_TIMECARD_CUSTOMERS', 'P') IS NOT NULL DROP PROCEDURE dbo.Jex_GET_WEB_TIMECARD_CUSTOMERS
GO
-- Customers with web timecards that wait for import.
CREATE PROCEDURE dbo.Jex_GET_WEB_TIMECARD_CUSTOMERS AS
SET NOCOUNT ON
SELECT C.Customer_ID, C.Customer_Name
FROM dbo.CustomerMaster C
WHERE C.Customer_ID IN (SELECT CustomerKey FROM dbo.WebTimecard WHERE IsImported = 0)
ORDER BY C.Customer_Name
GO
