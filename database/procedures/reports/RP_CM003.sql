IF OBJECT_ID('dbo.RP_CM003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CM003
GO
-- Customers that placed no order in a time, each in the first branch that serves it.
CREATE PROCEDURE dbo.RP_CM003 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, C.Customer_Name AS Customer, RTRIM(C.Customer_ID) AS CustomerKey,
  (SELECT MAX(O.Taken_DateTime) FROM dbo.OrderMaster O WHERE O.Customer_ID = C.Customer_ID) AS LastOrder,
  (SELECT MAX(H.Actual_DateTime) FROM dbo.History H WHERE H.Customer_ID = C.Customer_ID) AS LastContact
FROM dbo.CustomerMaster C
CROSS APPLY (SELECT MIN(R.BranchName) AS BranchName
  FROM dbo.DivisionMaster D
  JOIN dbo.RPT_BRANCH R ON R.BranchKey = D.Branch_ID
  WHERE D.Customer_ID = C.Customer_ID AND (@branch = '(ALL)' OR R.BranchKey = @branch)) B
WHERE B.BranchName IS NOT NULL
  AND C.DoNotService = 0
  AND NOT EXISTS (SELECT * FROM dbo.OrderMaster O
    WHERE O.Customer_ID = C.Customer_ID AND O.Taken_DateTime >= @from AND O.Taken_DateTime < DATEADD(day, 1, @to))
ORDER BY B.BranchName, C.Customer_Name, C.Customer_ID
GO
