IF OBJECT_ID('dbo.GRID_LOOKUP_CUSTOMER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_CUSTOMER
GO
-- Customers in whose name each word of the search text begins a word, or who phone from that number, from a division or
-- as a contact; all of them without one.
CREATE PROCEDURE dbo.GRID_LOOKUP_CUSTOMER @sort nvarchar(100) = '1', @search nvarchar(100) = NULL,
  @hidden char(1) = '0' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @phone nvarchar(100)
SET @phone = '%' + dbo.SearchedPhone(@search) + '%'
SELECT C.Customer_Name AS [Customer Name], D.Phone, D.City, D.StateCode AS State,
  ISNULL(P.Profiles, 0) AS [Billing Profiles], ISNULL(A.Active, 0) AS [Active Assignments],
  ISNULL(A.Soft, 0) AS [Soft Booked],
  CASE WHEN C.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  C.InternetSMTPEmail AS [Email Address], C.Customer_ID AS [Customer ID]
INTO #rows
FROM dbo.CustomerMaster C
LEFT JOIN (SELECT Customer_ID, MIN(Division_ID) AS FirstDivision FROM dbo.DivisionMaster GROUP BY Customer_ID) F
  ON F.Customer_ID = C.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = F.FirstDivision
LEFT JOIN (SELECT CustomerKey, COUNT(*) AS Profiles FROM dbo.CustomerBillingProfile GROUP BY CustomerKey) P
  ON P.CustomerKey = C.Customer_ID
LEFT JOIN (SELECT Customer_ID, SUM(1 - CONVERT(int, IsBookedSoft)) AS Active, SUM(CONVERT(int, IsBookedSoft)) AS Soft
  FROM dbo.OrderAssignment
  WHERE End_Actual_Date IS NULL
  GROUP BY Customer_ID) A ON A.Customer_ID = C.Customer_ID
WHERE @search IS NULL
  OR C.Customer_ID IN (SELECT Record_ID FROM dbo.NamesLike('C', @search))
  OR @phone > ''
    AND C.Customer_ID IN (SELECT V.Customer_ID
      FROM dbo.DivisionMaster V
      LEFT JOIN dbo.ContactMaster T ON T.Division_ID = V.Division_ID
      WHERE V.Phone LIKE @phone OR T.Phone LIKE @phone OR T.MobilePhone LIKE @phone)
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
