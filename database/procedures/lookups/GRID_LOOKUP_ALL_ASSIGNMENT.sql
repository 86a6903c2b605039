IF OBJECT_ID('dbo.GRID_LOOKUP_ALL_ASSIGNMENT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ALL_ASSIGNMENT
GO
-- The assignments of the quick lookup: GRID_LOOKUP_ALL says what the kinds are.
CREATE PROCEDURE dbo.GRID_LOOKUP_ALL_ASSIGNMENT @sort nvarchar(100) = '2', @kind nvarchar(3) = NULL,
  @text nvarchar(200) = NULL AS
SET NOCOUNT ON
DECLARE @holds nvarchar(610), @day datetime, @where nvarchar(500), @from nvarchar(200), @order nvarchar(120),
  @rows nvarchar(2000)
-- What the user may not look for on its own lookup isn't found here either.
IF dbo.MaySee('EM02') = 0 OR dbo.MaySee('OM02') = 0 SET @kind = ''
SET @holds = '%' + dbo.LikeText(@text) + '%'
IF ISDATE(@text) = 1 SET @day = CONVERT(datetime, @text)

CREATE TABLE #orders (Order_ID char(8) COLLATE DATABASE_DEFAULT PRIMARY KEY)
IF @kind IN (')&', ')N', ')#')
  INSERT INTO #orders
  SELECT Order_ID
  FROM dbo.OrderMaster
  WHERE @kind = ')&' AND (Position_Title LIKE @holds OR Job_Description LIKE @holds)
    OR @kind = ')N'
      AND EXISTS (SELECT * FROM (VALUES (TakenContactKey), (StartContactKey), (SupervisorContactKey)) K (Contact)
        WHERE K.Contact IN (SELECT Record_ID FROM dbo.NamesLike('P', @text)))
    OR @kind = ')#' AND PurchaseOrder LIKE @holds
  OPTION (RECOMPILE)

SET @where = CASE @kind
    WHEN '/' THEN 'Assignment_ID = @text'
    WHEN ')#' THEN 'PurchaseOrder LIKE @holds
      OR PurchaseOrder IS NULL AND Order_ID IN (SELECT Order_ID FROM #orders)
      OR InvoiceField01Data LIKE @holds
      OR InvoiceField02Data LIKE @holds
      OR InvoiceField03Data LIKE @holds'
    WHEN ')S' THEN 'Start_DateTime >= @day AND Start_DateTime < DATEADD(day, 1, @day)'
    WHEN ')E' THEN 'End_Estimate_Date >= @day AND End_Estimate_Date < DATEADD(day, 1, @day)'
    WHEN ')F' THEN 'End_Actual_Date >= @day AND End_Actual_Date < DATEADD(day, 1, @day)'
    WHEN ')A' THEN 'End_Actual_Date IS NULL AND IsBookedSoft = 0'
    WHEN ')B' THEN 'End_Actual_Date IS NULL AND IsBookedSoft = 1'
    WHEN ')V' THEN 'VendorKey > '''''
    ELSE '1 = 0'
  END
-- A list of keys: the server can begin with it.
SET @where = CASE
    WHEN @kind IN (')&', ')N') THEN 'A.Order_ID IN (SELECT Order_ID FROM #orders)'
    ELSE 'A.Assignment_ID IN (SELECT Assignment_ID FROM dbo.OrderAssignment WHERE ' + @where + ')'
  END
SET @from = 'dbo.OrderAssignment A JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID'
SET @order = dbo.GridOrder(@sort)
-- A word that is in most jobs finds very many. An index has the employees by name: the first are there at once.
IF @sort IN ('2', '2 DESC')
  AND @kind = ')&'
  AND (SELECT COUNT(*) FROM #orders) > (SELECT COUNT(*) FROM dbo.OrderMaster) / 2
BEGIN
  SET @from = 'dbo.EmployeeMaster E JOIN dbo.OrderAssignment A ON A.Employee_ID = E.Employee_ID'
  SET @order = REPLACE(' ORDER BY E.Last_Name?, E.First_Name? OPTION (FAST 100)', '?', SUBSTRING(@sort, 2, 5))
END
SET @rows = 'SELECT CONVERT(nvarchar(20), ''Assignment'') AS Type,
    CONVERT(nvarchar(150), RTRIM(E.Last_Name) + '', '' + RTRIM(E.First_Name)) AS Name,
    CONVERT(nvarchar(200), C.Customer_Name + '', '' + COALESCE(O.Position_Title, J.Billing_Description, ''''))
      AS Detail,
    CONVERT(nvarchar(20), E.Phone) AS Phone, O.branch_id AS Branch, E.Status AS [Employee Status],
    A.Employee_ID AS [Employee ID], CONVERT(char(8), NULL) AS [Customer ID], CONVERT(char(8), NULL) AS [Division ID],
    CONVERT(char(8), NULL) AS [Contact ID], CONVERT(nvarchar(9), NULL) AS [Order ID],
    A.Assignment_ID AS [Assignment ID]
  FROM ' + @from + '
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
  LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
  WHERE ' + @where + @order
EXEC sp_executesql @rows, N'@text nvarchar(200), @holds nvarchar(610), @day datetime', @text, @holds, @day
GO
