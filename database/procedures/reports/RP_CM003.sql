IF OBJECT_ID('dbo.RP_CM003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CM003
GO
-- Customers that placed no order in a time.
CREATE PROCEDURE dbo.RP_CM003 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, C.Customer_Name AS Customer, RTRIM(C.Customer_ID) AS CustomerKey,
  (SELECT MAX(O.Taken_DateTime) FROM dbo.OrderMaster O WHERE O.Customer_ID = C.Customer_ID) AS LastOrder,
  (SELECT MAX(H.Actual_DateTime) FROM dbo.History H WHERE H.Customer_ID = C.Customer_ID) AS LastContact
FROM dbo.CustomerMaster C
JOIN dbo.RPT_BRANCH B ON B.BranchKey = C.Branch_ID
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch)
  AND C.DoNotService = 0
  AND NOT EXISTS (SELECT * FROM dbo.OrderMaster O
    WHERE O.Customer_ID = C.Customer_ID AND O.Taken_DateTime >= @from AND O.Taken_DateTime < DATEADD(day, 1, @to))
ORDER BY B.BranchName, C.Customer_Name, C.Customer_ID
GO
