IF OBJECT_ID('dbo.GRID_vwHistorySystem', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistorySystem
GO
-- When and by whom a record was entered, and every change since: which field, from what to what, when and by whom. For
-- records changed before changes were kept, the last one without its fields.
CREATE PROCEDURE dbo.GRID_vwHistorySystem @sort nvarchar(100) = '1 DESC', @context char(2) = NULL,
  @record nvarchar(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @key char(8)
SET @key = @record
IF @context IN ('PM', 'PS') SET @context = 'OA'
SELECT *
INTO #record
FROM (SELECT Employee_ID AS Record, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.EmployeeMaster
  WHERE @context = 'EM' AND Employee_ID = @key
  UNION ALL
  SELECT Customer_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.CustomerMaster
  WHERE @context = 'CM' AND Customer_ID = @key
  UNION ALL
  SELECT BillingProfileKey, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.CustomerBillingProfile
  WHERE @context = 'BP' AND BillingProfileKey = @key
  UNION ALL
  SELECT Division_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.DivisionMaster
  WHERE @context = 'DV' AND Division_ID = @key
  UNION ALL
  SELECT Contact_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.ContactMaster
  WHERE @context = 'CT' AND Contact_ID = @key
  UNION ALL
  SELECT Vendor_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.VendorAffiliated
  WHERE @context = 'AV' AND Vendor_ID = @key
  UNION ALL
  SELECT Order_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.OrderMaster
  WHERE @context = 'OM' AND Order_ID = @key
  UNION ALL
  SELECT Assignment_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser
  FROM dbo.OrderAssignment
  WHERE @context = 'OA' AND Assignment_ID = @key
  UNION ALL
  SELECT History_ID, CreateDateTime, CreateUser, ModifyDateTime, ModifyUser
  FROM dbo.History
  WHERE @context = 'CR' AND History_ID = @key) R
SELECT ChangeDatetime AS Date, ChangeUser AS [User], CONVERT(nvarchar(20), 'Changed') AS Action, Field,
  OldValue AS [From], NewValue AS [To], CONVERT(nvarchar(20), ChangeKey) AS [History ID]
INTO #rows
FROM dbo.RecordChange
WHERE RecordKey = @record AND Context = @context AND (IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
INSERT INTO #rows
SELECT ModifyDatetime, ModifyUser, 'Last changed', '', '', '', 'M'
FROM #record
WHERE ModifyDatetime > CreateDatetime AND NOT EXISTS (SELECT * FROM #rows)
INSERT INTO #rows
SELECT CreateDatetime, CreateUser, 'Entered', '', '', '', 'C'
FROM #record
WHERE CreateDatetime IS NOT NULL
INSERT INTO #rows -- who has put him on the payroll
SELECT CreateDatetime, CreateUser, 'Payroll entered', '', '', '', 'P'
FROM dbo.EmployeePRMaster
WHERE @context = 'EM' AND Employee_ID = @key AND CreateDatetime IS NOT NULL AND dbo.MaySeePayroll() = 1
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
