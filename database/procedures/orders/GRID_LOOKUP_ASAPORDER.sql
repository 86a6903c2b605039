IF OBJECT_ID('dbo.GRID_LOOKUP_ASAPORDER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ASAPORDER
GO
-- Orders to copy a new one from: those of a user, of a branch or all. Kind: 0 temporary, 1 career, 2 both.
CREATE PROCEDURE dbo.GRID_LOOKUP_ASAPORDER @sort nvarchar(100) = '1', @user nvarchar(36) = NULL,
  @branch nvarchar(8) = NULL, @library int = 0, @orderType int = 2 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(O.Position_Title, J.Billing_Description) AS Description, T.Description AS Type,
  RTRIM(C.Customer_Name) + ' / ' + RTRIM(D.Division_Name) AS [Customer / Division], O.branch_id AS Branch,
  O.User_Owner AS Owner, O.RateRGPay AS [Pay Rate], O.RateRGBill AS [Bill Rate],
  CONVERT(int, O.IsJobLibrary) AS Library, O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.OrderMaster O
LEFT JOIN dbo.CodeOrderType T ON T.Code = O.OrderType
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE (@user IS NULL OR O.User_Owner = @user)
  AND (@branch IS NULL OR O.branch_id = @branch)
  AND (@library = 0 OR O.IsJobLibrary = 1)
  AND (@orderType = 2 OR @orderType = 0 AND O.OrderType = 'T' OR @orderType = 1 AND O.OrderType = 'C')
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
